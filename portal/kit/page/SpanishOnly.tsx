import { type ReactNode, useEffect } from 'react'
import { PageLanguage, speakOnScreen } from '#locale/language.ts'

/** Round what speaks Spanish to everybody: its fields, its failures and the questions about it then do so too. */
export function SpanishOnly({ children }: { children: ReactNode }) {
  useEffect(() => speakOnScreen('es'), [])
  return <PageLanguage value="es">{children}</PageLanguage>
}
