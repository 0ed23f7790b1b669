import { beforeEach } from 'vitest'
import { cdp } from 'vitest/browser'
// The portal loads this module at the first click. In a test it could then arrive after the fake response, so load it
// now.
import '#base/keepRowsUnderPointer.ts'
import { isSwitchingCompany } from '#core/api/companySwitch.ts'
import { clearLateFailures } from '#kit/actions/lateFailures.ts'
import { sessionEndStore } from '#kit/topbar/sessionEnd.ts'
import { setLanguage } from '#locale/language.ts'
import { moveMouseBeforeClicks } from './moveMouseBeforeClicks.ts'
import '../../portal/styles/portal.css'

moveMouseBeforeClicks()

beforeEach(async () => {
  setLanguage('es')
  localStorage.clear()
  sessionStorage.clear()
  // A failed test may not have reset these, and the next one would wait for an inert page.
  sessionEndStore.set(null)
  isSwitchingCompany.set(false)
  // Otherwise a failure at the end of the last test would appear in the dialogs of this one.
  clearLateFailures()
  // Otherwise the pointer would hover over whatever appears where the last test clicked.
  await cdp().send('Input.dispatchMouseEvent', { type: 'mouseMoved', x: -1, y: -1 })
})
