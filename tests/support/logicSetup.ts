import { beforeEach } from 'vitest'
import { setLanguage } from '#locale/language.ts'

// Node reports the language of the machine, as a browser would.
beforeEach(() => setLanguage('es'))
