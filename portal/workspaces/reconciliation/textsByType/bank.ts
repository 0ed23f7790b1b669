import type { Texts } from '../useReconciliationTexts.ts'

export const bankReconciliationTexts = (t: Texts) => ({
  dashboardTitle: t.pair('Tus cuentas bancarias', 'Your bank accounts'),
  dashboardSubtitle: t.pair(
    'Elegí una cuenta para ver qué ya coincidió y resolver paso a paso lo que falta.',
    'Choose an account to see what matched and resolve what’s left step by step.',
  ),
  workspaceTitle: t.pair('Conciliación bancaria', 'Bank reconciliation'),
  searchPlaceholder: t.pair('Buscar cuenta o banco…', 'Search account or bank…'),
  unitPlural: t.pair('Cuentas', 'Accounts'),
  unitDetail: t.pair('Cada una contra su contabilidad', 'Each against its ledger'),
  sideATab: t.pair('Extracto', 'Bank statement'),
  sideBTab: t.pair('Contable', 'Accounting'),
  sideAShort: t.pair('Banco', 'Bank'),
  sideBShort: t.pair('Contabilidad', 'Accounting'),
  step2Title: t.pair('Falta en contabilidad', 'Missing in accounting'),
  step2Done: t.pair('Extracto 100% cubierto', 'Bank statement 100% matched'),
  step2Hint: t.pair(
    'Suelen ser gastos bancarios, impuestos (SIRCREB / Ley 25.413) o cobros que todavía no se cargaron en contabilidad.',
    'Usually bank fees, taxes, or deposits not yet recorded in accounting.',
  ),
  step2AiPrompt: (side: string, count: number) =>
    t.language === 'en'
      ? `Group by pattern the ${count} pending bank transactions (${side}) and tell me which are bank fees/taxes and which are unrecorded payments.`
      : `Agrupá por patrón los ${count} movimientos pendientes del banco (${side}) y decime cuáles son gastos/impuestos bancarios y cuáles son cobros o transferencias sin registrar.`,
  step3Title: t.pair('Falta en el banco', 'Missing in bank'),
  step3Done: t.pair('Contabilidad 100% cubierta', 'Accounting 100% matched'),
  step3Hint: t.pair(
    'Pueden ser transferencias en tránsito, cheques sin cobrar o asientos cargados con otra fecha o importe.',
    'Usually payments in transit, uncashed checks, or entries with a different date or amount.',
  ),
  step3AiPrompt: (side: string, count: number) =>
    t.language === 'en'
      ? `Review the ${count} pending accounting entries (${side}) and identify which are in transit and which could match the bank.`
      : `Revisá los ${count} movimientos pendientes en contabilidad (${side}) y decime cuáles son partidas en tránsito y cuáles podrían cruzar con el banco.`,
  emptyTitle: t.pair('Todavía no hay conciliaciones', 'No reconciliations yet'),
  emptyHint: t.pair(
    'Cuando conciliemos una cuenta, acá vas a ver el avance de cada mes.',
    'Once an account is reconciled, each month’s progress shows up here.',
  ),
  preparePrompt: t.pair(
    'Quiero preparar una conciliación bancaria. Revisemos mis fuentes y archivos.',
    'I want to prepare a bank reconciliation. Review my sources and files.',
  ),
})
