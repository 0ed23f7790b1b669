import type { Language } from '#locale/language.ts'

export type ToolArguments = Record<string, unknown>
export type PlatformNamer = (id: string) => string

/** A tool's sentence, without a final period or ellipsis. */
export type ToolPhrase = (args: ToolArguments, platformName: PlatformNamer) => string
export type ToolPhraseTables = Record<Language, Record<string, ToolPhrase>>

/** By tool name. A missing row falls back to the Spanish one, then to a generic sentence. */
export const TOOL_DONE_PHRASES: ToolPhraseTables = { es: {}, en: {}, pt: {} }

export const TOOL_PROGRESS_PHRASES: ToolPhraseTables = {
  es: { ordenar_conversacion: () => 'Ordenando la conversación' },
  en: { ordenar_conversacion: () => 'Tidying up the conversation' },
  pt: { ordenar_conversacion: () => 'Organizando a conversa' },
}
