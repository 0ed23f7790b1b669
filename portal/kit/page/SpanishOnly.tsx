import { type ReactNode, useEffect } from 'react'
import { overrideScreenLanguage, PageLanguageContext } from '#locale/language.ts'

/** For content that is in Spanish for every user. Its fields, error messages and dialogs are then in Spanish too. */
export function SpanishOnly({ children }: { children: ReactNode }) {
  useEffect(() => overrideScreenLanguage('es'), [])
  return <PageLanguageContext value="es">{children}</PageLanguageContext>
}
