import { toSearchText } from '#base/text.ts'
import type {
  DetailRowsInUnits,
  OverdueSettlement,
  SalesDifference,
  UnidentifiedCredit,
} from '#core/api/cardReconciliationRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, MISSING } from '#locale/formatNumbers.ts'
import type { Cents, Units } from '#locale/money.ts'
import type { Texts } from '../texts.ts'

/**
 * A row with the fields that all three lists share. `amount` is in currency units; `searchText` contains everything
 * that the search looks through.
 */
type Item<Kind, Row> = { kind: Kind; row: Row; origin: string; date: string; amount: Units; searchText: string }

export type ItemOf = {
  pendientes: Item<'pendiente', OverdueSettlement>
  sin_identificar: Item<'sin_identificar', UnidentifiedCredit>
  diferencias: Item<'diferencia', SalesDifference>
}
export type ListKey = keyof ItemOf
export type AttentionItem = ItemOf[ListKey]

/** The filters that the user chose. They are kept when the period or tab changes. */
export type AttentionChoice = { list?: ListKey; origin?: string; search: string }

export const LIST_KEYS = ['pendientes', 'sin_identificar', 'diferencias'] as const

export const isLongOverdue = ({ dias }: OverdueSettlement) => dias > 7
export const overdueLabel = ({ dias }: OverdueSettlement, t: Texts) => t('rec.days_late', { days: dias })

export const countAttentionItems = (rows: DetailRowsInUnits) =>
  rows.pendientes.length + rows.sin_identificar.length + rows.ventas_con_diferencia.length

/** Returns the fields that the rows of all three lists have. `others` are more texts for the search. */
function createCommonFields(origin: string, day: string, amount: Units, ...others: unknown[]) {
  const date = formatDate(day)
  return {
    origin: origin || MISSING,
    date,
    amount,
    searchText: toSearchText(origin, date, formatMoney(amount), ...others),
  }
}

export const createAttentionLists = (rows: DetailRowsInUnits): { [List in ListKey]: ItemOf[List][] } => ({
  pendientes: rows.pendientes.map((row) => ({
    kind: 'pendiente',
    row,
    ...createCommonFields(row.plataforma, row.fecha_pago, row.neto, row.liquidacion, row.banco),
  })),
  sin_identificar: rows.sin_identificar.map((row) => ({
    kind: 'sin_identificar',
    row,
    ...createCommonFields(row.banco, row.fecha, row.importe, row.descripcion),
  })),
  diferencias: rows.ventas_con_diferencia.map((row) => ({
    kind: 'diferencia',
    row,
    ...createCommonFields(row.plataforma, row.fecha, row.diferencia, row.liquidacion),
  })),
})

export type OriginGroup = { origin: string; count: number; cents: Cents }

/** Groups the rows by origin, sorted by the number of rows and then by amount. */
export const groupByOrigin = (items: readonly AttentionItem[]): OriginGroup[] =>
  [...Map.groupBy(items, ({ origin }) => origin)]
    .map(([origin, own]) => ({
      origin,
      count: own.length,
      cents: own.reduce((sum, { amount }) => sum + Math.round(amount * 100), 0),
    }))
    .sort((a, b) => b.count - a.count || Math.abs(b.cents) - Math.abs(a.cents))

export function filterAttentionItems(items: readonly AttentionItem[], search: string, origin?: string) {
  const wanted = toSearchText(search)
  return items.filter((item) => (!origin || item.origin === origin) && item.searchText.includes(wanted))
}
