import { asNumber } from '#base/values.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import type { Language } from '#locale/language.ts'
import { formatAmount, recordsOf, trimmedText } from '../cards/parts/cardValues.ts'
import { createCardTranslator } from '../cards/parts/createCardTranslator.ts'
import { isoDateLabel } from '../isoDateLabel.ts'

export type ObjectListColumn = { clave: string; nombre: string; tipo: string; resultado?: unknown; moneda?: unknown }

export const parseColumns = (list: unknown) =>
  recordsOf(list).filter((column): column is ObjectListColumn =>
    [column.clave, column.nombre, column.tipo].every((field) => typeof field === 'string'),
  )

export const isMoneyColumn = ({ tipo, resultado }: ObjectListColumn) => tipo === 'monto' || resultado === 'monto'

export function objectCellText(value: unknown, column: ObjectListColumn, l: Language): string {
  const t = createCardTranslator(l)
  if (column.tipo === 'si_no') {
    if (value === true || value === 1) return t('card.yes')
    return value === false || value === 0 ? t('card.no') : MISSING
  }
  const number = asNumber(value)
  if (number !== undefined)
    return isMoneyColumn(column) ? formatAmount(number, trimmedText(column.moneda) || 'ARS') : t.number(number)
  if (typeof value !== 'string' || !value) return MISSING
  return column.tipo === 'fecha' ? isoDateLabel(value, l) : value
}
