import type { Texts } from '../useReconciliationTexts.ts'

export const salesReconciliationTexts = (t: Texts) => ({
  dashboardTitle: t.pair('Tus canales de venta', 'Your sales channels'),
  dashboardSubtitle: t.pair(
    'Elegí un canal para ver qué ventas ya se cobraron y resolver paso a paso lo que falta.',
    'Choose a channel to see which sales were collected and resolve what’s left step by step.',
  ),
  workspaceTitle: t.pair('Conciliación de ventas', 'Sales reconciliation'),
  searchPlaceholder: t.pair('Buscar canal o plataforma…', 'Search channel or platform…'),
  unitPlural: t.pair('Canales', 'Channels'),
  unitDetail: t.pair('Cobros contra ventas facturadas', 'Receipts against invoiced sales'),
  sideATab: t.pair('Cobros', 'Receipts'),
  sideBTab: t.pair('Ventas', 'Sales'),
  sideAShort: t.pair('Cobros', 'Receipts'),
  sideBShort: t.pair('Ventas', 'Sales'),
  step2Title: t.pair('Falta en ventas', 'Missing in sales'),
  step2Done: t.pair('Cobros 100% asociados', 'Receipts 100% matched'),
  step2Hint: t.pair(
    'Suelen ser cobros acreditados que todavía no tienen una venta o factura vinculada.',
    'Usually settled payments that don’t have a linked sale or invoice yet.',
  ),
  step2AiPrompt: (side: string, count: number) =>
    t.language === 'en'
      ? `Group by pattern the ${count} unmatched receipts (${side}) and suggest how to resolve them.`
      : `Agrupá por patrón los ${count} cobros pendientes (${side}) que todavía no tienen venta asociada y decime cómo cerrarlos.`,
  step3Title: t.pair('Falta en cobros', 'Missing in receipts'),
  step3Done: t.pair('Ventas 100% cobradas', 'Sales 100% collected'),
  step3Hint: t.pair(
    'Pueden ser ventas pendientes de acreditación, anulaciones o diferencias por descuentos y comisiones.',
    'Usually sales pending settlement, cancellations, or discount/fee differences.',
  ),
  step3AiPrompt: (side: string, count: number) =>
    t.language === 'en'
      ? `Review the ${count} pending sales (${side}) and tell me which are in transit and which have differences.`
      : `Revisá las ${count} ventas pendientes (${side}) y decime cuáles están en camino de cobro y cuáles tienen diferencia.`,
  emptyTitle: t.pair('Todavía no hay conciliaciones de ventas', 'No sales reconciliations yet'),
  emptyHint: t.pair(
    'Cuando conectes tus canales de venta y cobros, acá vas a ver el avance de cada mes.',
    'Once you connect your sales channels and receipts, monthly progress will appear here.',
  ),
  preparePrompt: t.pair(
    'Quiero preparar una conciliación de ventas contra cobros. Revisemos mis fuentes y archivos.',
    'I want to prepare a sales vs receipts reconciliation. Review my sources and files.',
  ),
})
