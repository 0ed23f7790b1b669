/*
 * Builds one object with the wording and number formats of the dashboard for one reconciliation
 * type and language. Fixed sentences are resolved when the object is built, while month names and
 * counted sentences are functions that take their value later. The counts in these sentences pass
 * through the same `count`, so they are formatted alike.
 */
import type { ReconciliationType } from '#core/api/bankAccountingRecords.ts'
import { numberLocale } from '#locale/language.ts'
import { longMonthLabel, monthLabel } from '#locale/months.ts'
import { reconciliationTexts } from '../reconciliationTexts.ts'
import { formatCount, type Texts } from '../useReconciliationTexts.ts'

/**
 * Returns the texts that all views of the dashboard share. Memoize the result, so that typing a search does not
 * re-render every card and row.
 */
export function dashboardLabels(tipo: ReconciliationType, t: Texts) {
  const texts = reconciliationTexts(tipo, t.language)
  const locale = numberLocale(t.language)
  const count = (n: number) => formatCount(n, t)
  return {
    t,
    tipo,
    texts,
    count,
    sides: { a: texts.sideATab, b: texts.sideBTab },
    shortMonth: (month: string) => monthLabel(month, locale),
    longMonth: (month: string) => longMonthLabel(month, locale),
    noMovements: t.pair('Sin movimientos cargados', 'No transactions loaded'),
    allReconciled: t.pair('Todo conciliado en ambos lados', 'Fully reconciled on both sides'),
    toConfirm: (n: number) => t.pair('{n} por confirmar', '{n} to confirm', { n: count(n) }),
    confirmed: (n: number) => t.pair('{n} {n|confirmado|confirmados}', '{n} confirmed', { n: count(n) }),
    // Takes just the two counts it needs, so a whole `Progress` can be passed as well.
    matchedOfTotal: ({ cruzados, total }: { cruzados: number; total: number }) =>
      t.pair('{n} de {total} cruzados', '{n} of {total} matched', { n: count(cruzados), total: count(total) }),
  }
}

/**
 * Derived from the return value, so a new label reaches this type without a second declaration.
 */
export type DashboardLabels = ReturnType<typeof dashboardLabels>
export type DashboardPartProps = { labels: DashboardLabels; onOpen: (run: string) => void }
