// Converts the values of a row to text for the screen and for inputs, and the text of the inputs back to values for the
// server.
import type { DataObject, ObjectField, ObjectRow, ObjectValue } from '#core/api/objectRecords.ts'
import type { PillTone } from '#core/ui/Pill.tsx'
import { formatMoney, formatNumber, formatNumberForInput } from '#locale/formatNumbers.ts'

export type InputTexts = Record<string, string>
type Stored = ObjectValue | undefined

const STAGE_TONES: PillTone[] = ['neutral', 'accent', 'warn', 'ok', 'bad']
const MAX_DECIMALS = 20

export const isBlank = (value: unknown): value is null | undefined | '' => value == null || value === ''
export const isNumericField = ({ tipo }: ObjectField) => ['monto', 'numero', 'formula'].includes(tipo)
export const isMoneyField = ({ tipo, resultado }: ObjectField) =>
  tipo === 'monto' || (tipo === 'formula' && resultado === 'monto')
export const visibleFields = ({ campos }: DataObject) => campos.filter(({ oculto }) => !oculto)
export const isEditableField = ({ tipo }: ObjectField) => tipo !== 'formula'

/** Returns the color of a state. `index` is its index among the options, or -1 if it is not one of them. */
export const pillToneOfOption = (index: number) => STAGE_TONES[Math.min(index, STAGE_TONES.length - 1)] ?? 'neutral'

export function rowTitle({ campo_titulo }: DataObject, { valores }: ObjectRow): string | undefined {
  return isBlank(valores[campo_titulo]) ? undefined : String(valores[campo_titulo])
}

/** Formats a number. Text that is not a number is returned unchanged. */
export function formatNumericValue(field: ObjectField, value: string | number | boolean): string {
  const figure = Number(value)
  if (!Number.isFinite(figure)) return String(value)
  if (isMoneyField(field)) return formatMoney(figure, field.moneda || 'ARS')
  return formatNumber(figure, field.tipo === 'formula' ? 4 : 3)
}

/**
 * Returns the text for an input. Numbers are in the region's format, but without thousands separators: the server may
 * take the point in "45.310" for a decimal mark.
 */
function toInputText(field: ObjectField, value: Stored): string {
  if (isBlank(value)) return ''
  if (field.tipo === 'si_no') return value ? 'si' : 'no'
  if (typeof value !== 'number' || !isNumericField(field) || !isEditableField(field)) return String(value)
  return formatNumberForInput(value, MAX_DECIMALS)
}

export const initialInputTexts = ({ campos }: DataObject, row?: ObjectRow): InputTexts =>
  Object.fromEntries(campos.map((field) => [field.clave, toInputText(field, row?.valores[field.clave])]))

/**
 * Returns the values of the fields that the user has changed. A field counts as changed if it differs from any of
 * `possibleVersions`, the values that the server may have. Other fields are left out, so that they do not replace a
 * colleague's changes.
 */
export const changedValues = (texts: InputTexts, possibleVersions: InputTexts[] = [{}]) =>
  Object.fromEntries(
    Object.entries(texts)
      .filter(([key, text]) => possibleVersions.some((version) => text !== (version[key] ?? '')))
      .map(([key, text]) => [key, text || null]),
  )
