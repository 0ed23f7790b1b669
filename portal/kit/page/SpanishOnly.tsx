import { type ReactNode, useEffect } from 'react'
import { overrideScreenLanguage, PageLanguage } from '#locale/language.ts'

/** Round what speaks Spanish to everybody: its fields, its failures and the questions about it then do so too. */
export function SpanishOnly({ children }: { children: ReactNode }) {
  useEffect(() => overrideScreenLanguage('es'), [])
  return <PageLanguage value="es">{children}</PageLanguage>
}
