import type { Texts } from '../useReconciliationTexts.ts'

export const settlementReconciliationTexts = (t: Texts) => ({
  dashboardTitle: t.pair('Tus liquidaciones y tarjetas', 'Your settlements and cards'),
  dashboardSubtitle: t.pair(
    'Elegí una liquidación o pasarela para verificar qué ya entró al banco y resolver diferencias.',
    'Choose a settlement source to verify bank deposits and resolve differences.',
  ),
  workspaceTitle: t.pair('Conciliación de liquidaciones', 'Settlement reconciliation'),
  searchPlaceholder: t.pair('Buscar tarjeta, pasarela o banco…', 'Search card, gateway or bank…'),
  unitPlural: t.pair('Liquidaciones', 'Settlements'),
  unitDetail: t.pair('Liquidaciones contra acreditaciones', 'Settlements against bank deposits'),
  sideATab: t.pair('Liquidaciones', 'Settlements'),
  sideBTab: t.pair('Acreditaciones', 'Bank deposits'),
  sideAShort: t.pair('Liquidaciones', 'Settlements'),
  sideBShort: t.pair('Banco', 'Bank'),
  step2Title: t.pair('Falta acreditar en banco', 'Pending bank deposit'),
  step2Done: t.pair('Liquidaciones 100% acreditadas', 'Settlements 100% deposited'),
  step2Hint: t.pair(
    'Suelen ser liquidaciones en tránsito, demoradas o con retenciones/comisiones que cambiaron el neto.',
    'Usually settlements in transit, delayed, or with withholdings/fees that changed the net.',
  ),
  step2AiPrompt: (side: string, count: number) =>
    t.language === 'en'
      ? `Review the ${count} pending settlements (${side}) not yet deposited and separate on-time vs overdue or mismatched ones.`
      : `Revisá las ${count} liquidaciones pendientes (${side}) que todavía no acreditaron en el banco y separá las que están en plazo de las vencidas o con diferencia.`,
  step3Title: t.pair('Acreditaciones sin liquidación', 'Deposits without settlement'),
  step3Done: t.pair('Acreditaciones 100% identificadas', 'Deposits 100% identified'),
  step3Hint: t.pair(
    'Pueden ser acreditaciones agrupadas de varios días o liquidaciones que todavía no se descargaron.',
    'May be multi-day batched deposits or settlements not yet downloaded.',
  ),
  step3AiPrompt: (side: string, count: number) =>
    t.language === 'en'
      ? `Analyze the ${count} unmatched bank deposits (${side}) and identify which settlements they match.`
      : `Analizá las ${count} acreditaciones pendientes (${side}) y decime con qué liquidaciones podrían cruzar.`,
  emptyTitle: t.pair('Todavía no hay conciliaciones de liquidaciones', 'No settlement reconciliations yet'),
  emptyHint: t.pair(
    'Cuando conectes tus tarjetas o pasarelas con el banco, acá vas a ver el avance de cada mes.',
    'Once you connect your cards or gateways with your bank, monthly progress will appear here.',
  ),
  preparePrompt: t.pair(
    'Quiero preparar una conciliación de liquidaciones contra banco. Revisemos mis fuentes y archivos.',
    'I want to prepare a settlements vs bank reconciliation. Review my sources and files.',
  ),
})
