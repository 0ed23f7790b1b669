import { beforeEach } from 'vitest'
import { setLanguage } from '#locale/language.ts'

// Use Spanish, whatever the language of this computer is.
beforeEach(() => setLanguage('es'))
