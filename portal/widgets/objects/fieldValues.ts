// Converts a stored value to the text that is shown, to the text that an input edits, and back for the server.
import type { DataObject, ObjectField, ObjectRow, ObjectValue } from '#core/api/objectRecords.ts'
import type { PillTone } from '#core/ui/Pill.tsx'
import { formatMoney, formatNumber, formatTypedCents } from '#locale/formatNumbers.ts'

export type InputTexts = Record<string, string>
type Stored = ObjectValue | undefined

const STAGE_TONES: PillTone[] = ['neutral', 'accent', 'warn', 'ok', 'bad']
const MAX_DECIMALS = 20

export const isBlank = (value: unknown): value is null | undefined | '' => value == null || value === ''
export const isFigure = ({ tipo }: ObjectField) => ['monto', 'numero', 'formula'].includes(tipo)
export const isMoney = ({ tipo, resultado }: ObjectField) =>
  tipo === 'monto' || (tipo === 'formula' && resultado === 'monto')
export const shownFields = ({ campos }: DataObject) => campos.filter(({ oculto }) => !oculto)
export const isEditable = ({ tipo }: ObjectField) => tipo !== 'formula'

/** Returns the colour of a state by its index among the options. Neutral for -1. */
export const stageTone = (index: number) => STAGE_TONES[Math.min(index, STAGE_TONES.length - 1)] ?? 'neutral'

export function rowTitle({ campo_titulo }: DataObject, { valores }: ObjectRow): string | undefined {
  return isBlank(valores[campo_titulo]) ? undefined : String(valores[campo_titulo])
}

/** Formats a number. Text that is not a number is returned as it is, never as 0. */
export function formatFigure(field: ObjectField, value: string | number | boolean): string {
  const figure = Number(value)
  if (!Number.isFinite(figure)) return String(value)
  if (isMoney(field)) return formatMoney(figure, field.moneda || 'ARS')
  return formatNumber(figure, field.tipo === 'formula' ? 4 : 3)
}

/**
 * Returns the text for an input. Numbers are written as in the region, since the server reads "1.234" as a thousand.
 */
function toInputText(field: ObjectField, value: Stored): string {
  if (isBlank(value)) return ''
  if (field.tipo === 'si_no') return value ? 'si' : 'no'
  if (typeof value !== 'number' || !isFigure(field) || !isEditable(field)) return String(value)
  const cents = Math.round(value * 100)
  return field.tipo === 'monto' && cents / 100 === value ? formatTypedCents(cents) : formatNumber(value, MAX_DECIMALS)
}

export const initialInputTexts = ({ campos }: DataObject, row?: ObjectRow): InputTexts =>
  Object.fromEntries(campos.map((field) => [field.clave, toInputText(field, row?.valores[field.clave])]))

/**
 * Returns only fields that differ from a version that the server may have, so that a colleague's other changes stay.
 */
export const changedValues = (texts: InputTexts, possibleVersions: InputTexts[] = [{}]) =>
  Object.fromEntries(
    Object.entries(texts)
      .filter(([key, text]) => possibleVersions.some((version) => text !== (version[key] ?? '')))
      .map(([key, text]) => [key, text || null]),
  )
