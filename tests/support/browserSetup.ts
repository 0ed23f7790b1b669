import { beforeEach } from 'vitest'
import { setLanguage } from '#locale/language.ts'
import '../../portal/styles/portal.css'

beforeEach(() => {
  setLanguage('es')
  localStorage.clear()
  sessionStorage.clear()
})
