import type { RoutePath } from '#core/routePaths.ts'
import type { Language } from '#locale/language.ts'
import { changeTexts } from '#locale/texts/agentWork.ts'
import { type TextKey, textsIn } from '#locale/translate.ts'
import type { AppliedChange } from '../cards/gatherAppliedChanges.ts'
import { nonBlankTexts } from '../cards/parts/cardValues.ts'

export const distinctChangeTitles = (items: AppliedChange[]) => [
  ...new Set(nonBlankTexts(items.map(({ titulo }) => titulo))),
]

/**
 * Returns the heading for a list of changes. The general headings say that changes were made, so they are used only if
 * at least one change was applied.
 */
export function changesHeading(items: AppliedChange[], l: Language): string {
  const t = textsIn(l, changeTexts)
  const titles = distinctChangeTitles(items)
  const onlyTitle = titles.length === 1 ? titles[0] : undefined
  if (!items.some(({ hecho }) => hecho)) return onlyTitle ?? t('change.none_applied')
  if (onlyTitle) return items.length > 1 && /cobros de la factura/i.test(onlyTitle) ? t('change.payments') : onlyTitle
  const invoicing = titles.length > 0 && titles.every((title) => /facturaci[oó]n|cobro|comprobante/i.test(title))
  return t(invoicing ? 'change.invoicing' : 'change.applied')
}

const RECONCILING = /conciliaci[oó]n|cruce/

/**
 * The workspaces to link to, with the text of the link. The first row whose patterns all match the titles of the
 * changes is used.
 */
const WORKSPACES: Array<[RoutePath, TextKey<typeof changeTexts>, ...RegExp[]]> = [
  ['/facturacion', 'change.in_invoicing', /cobro|factura|comprobante|cliente|producto|emisor/],
  ['/compras', 'change.in_purchases', /proveedor|compra|pago|gasto/],
  ['/libros', 'change.in_accounting', /asiento|cuenta|contab|libro/],
  ['/stock', 'change.in_stock', /stock|dep[oó]sito|inventario/],
  ['/bancos/cuentas', 'change.in_banks', /banco|extracto/],
  ['/facturacion', 'change.in_sales', RECONCILING, /venta|cup[oó]n/],
  ['/bancos/cuentas', 'change.in_banks', RECONCILING],
  ['/correo', 'change.in_mail', /correo|mail/],
]

export function changesWorkspaceLink(items: AppliedChange[], l: Language) {
  const allTitles = distinctChangeTitles(items).join(' ').toLowerCase()
  const workspace = WORKSPACES.find(([, , ...patterns]) => patterns.every((pattern) => pattern.test(allTitles)))
  return workspace && { route: workspace[0], label: textsIn(l, changeTexts)(workspace[1]) }
}
