import { beforeEach } from 'vitest'
import { setLanguage } from '#locale/language.ts'

// Otherwise the texts would be in the language of this computer.
beforeEach(() => setLanguage('es'))
