import { asRecord, asText, isRecord } from '#base/values.ts'

export type ContextSelection = { tipo: 'conciliacion'; corrida: string }
/** What the user sees in the section from which they write. */
export type SectionContext = string | { texto?: string; selecciones: ContextSelection[] }

const NO_SELECTION = 'No llegó la selección de la sección. Volvé a elegir la cuenta.'

function parseSelection(value: unknown): ContextSelection {
  const { tipo, corrida } = asRecord(value)
  if (tipo !== 'conciliacion' || !asText(corrida).trim()) throw new Error(NO_SELECTION)
  return { tipo, corrida: asText(corrida) }
}

export function parseSectionContext(value: unknown): SectionContext | undefined {
  if (value == null) return undefined
  if (typeof value === 'string') return value
  const { selecciones, texto } = asRecord(value)
  if (!Array.isArray(selecciones)) throw new Error(NO_SELECTION)
  const selections = selecciones.map(parseSelection)
  if (texto !== undefined && typeof texto !== 'string') throw new Error('El contexto de la sección no es válido.')
  return { texto, selecciones: selections }
}

/** Checks the section and the context that another screen has passed to the chat, and returns them as send options. */
export function sectionChatContext(passedData: unknown): { seccion?: string; contexto?: SectionContext } {
  if (!isRecord(passedData)) return {}
  const { seccion, contexto } = passedData
  return { seccion: typeof seccion === 'string' ? seccion : undefined, contexto: parseSectionContext(contexto) }
}
