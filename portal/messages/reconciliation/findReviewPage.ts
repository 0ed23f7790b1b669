import type { SectionRecord, WidgetKind } from '#core/api/boardRecords.ts'
import { path, withQuery } from '#core/api/path.ts'
import type { Reconciliation } from './normaliseReconciliationCard.ts'

const SALES = /venta|cobro|cup[oó]n|tiendanube|shopify|mercado\s*libre/i
const BANK = /extracto|mayor|banco|santander|patagonia|galicia|bbva|macro|icbc|hsbc|naci[oó]n|provincia|ciudad/i
const SETTLEMENTS = /liquidaci[oó]n|payway|fiserv|prisma|getnet|clover/i

const WIDGET_KINDS = {
  sales: 'conciliacion_ventas',
  settlements: 'conciliacion_liquidaciones',
  bank: 'conciliacion_bancaria',
} satisfies Record<string, WidgetKind>

/** Guesses from the card's texts what was reconciled, since the server does not send it. */
function guessKind({ title, a, b }: Reconciliation): keyof typeof WIDGET_KINDS {
  const words = [title, a.name, b.name, a.role, b.role].join(' ')
  if (SALES.test(words) && !BANK.test(words)) return 'sales'
  return SETTLEMENTS.test(words) ? 'settlements' : 'bank'
}

/**
 * Returns the page on which the user can confirm or undo the matches of this run: a section with a suitable widget, or
 * else a workspace.
 */
export function findReviewPage(reconciliation: Reconciliation, sections: SectionRecord[], runId: string) {
  const kind = guessKind(reconciliation)
  const findSectionWith = (...kinds: string[]) =>
    sections.find(({ widgets }) => widgets.some(({ tipo }) => kinds.includes(tipo)))
  const section = findSectionWith(WIDGET_KINDS[kind]) ?? findSectionWith(...Object.values(WIDGET_KINDS))
  if (section) return { name: section.titulo, url: withQuery(path`/s/${section.id}`, { corrida: runId }) }
  return kind === 'sales' ? { name: 'Ventas', url: '/facturacion' } : { name: 'Bancos', url: '/bancos/cuentas' }
}
