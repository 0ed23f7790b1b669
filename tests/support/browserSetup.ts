import { beforeEach } from 'vitest'
import { cdp } from 'vitest/browser'
import { setLanguage } from '#locale/language.ts'
import '../../portal/styles/portal.css'

beforeEach(async () => {
  setLanguage('es')
  localStorage.clear()
  sessionStorage.clear()
  // Left where the last test clicked, the pointer would hover over whatever is drawn there next.
  await cdp().send('Input.dispatchMouseEvent', { type: 'mouseMoved', x: -1, y: -1 })
})
