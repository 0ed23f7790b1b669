import { beforeEach } from 'vitest'
import { cdp } from 'vitest/browser'
// Load this module now. The portal loads it at the first click, so in a test it could arrive after the fake response.
import '#base/keepRowsUnderPointer.ts'
import { isSwitchingCompany } from '#core/api/companySwitch.ts'
import { clearBackgroundErrors } from '#kit/actions/backgroundErrors.ts'
import { sessionEndStore } from '#kit/topbar/sessionEnd.ts'
import { setLanguage } from '#locale/language.ts'
import { moveMouseBeforeClicks } from './moveMouseBeforeClicks.ts'
import '../../portal/styles/portal.css'

moveMouseBeforeClicks()

beforeEach(async () => {
  setLanguage('es')
  localStorage.clear()
  sessionStorage.clear()
  // Reset these stores. If a failed test has left them set, the page stays inert and the next test fails too.
  sessionEndStore.set(null)
  isSwitchingCompany.set(false)
  // Remove the errors of the last test, which could appear in the dialogs of this one.
  clearBackgroundErrors()
  // Move the pointer out of the page, so that it does not hover over whatever appears where the last test clicked.
  await cdp().send('Input.dispatchMouseEvent', { type: 'mouseMoved', x: -1, y: -1 })
})
