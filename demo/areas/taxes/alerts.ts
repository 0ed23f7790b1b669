/*
 * Builds the alerts of the tax page from the entries already collected and from the bank charges,
 * which are read again because the entries leave out other currencies.
 */
import type { WorkspaceAlert } from '#core/api/analyticRecords.ts'
import { applyRate } from '../../company/money/concepts.ts'
import { sumOf } from '../../company/sums.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { bankChargesInPeriod, type TaxEntry } from './entries.ts'

/** Returns by how much a fee is above the one agreed for its terminal. */
const centsAboveAgreedFee = ({ code, cents, baseCents, settlement }: TaxEntry) =>
  code === 'arancel' && settlement ? Math.max(0, cents - applyRate(baseCents ?? 0, settlement.terminal.feeBp)) : 0

/**
 * Both alerts are built first, and the last filter drops those that count nothing.
 * centsAboveAgreedFee serves as amount and as test, since 0 is falsy: a fee of 1200 cents where
 * the agreed rate gives 1000 adds 200 and counts once, and one of 900 adds nothing.
 */
export const taxAlerts = (scope: Scope, entries: TaxEntry[]): WorkspaceAlert[] =>
  [
    {
      tipo: 'arancel_excedido',
      tono: 'alerta',
      titulo: 'Aranceles por encima de lo acordado',
      detalle: 'El importe es sin IVA. En el día a día del arancel ves cuándo te cobraron de más.',
      importe: centsToUnits(sumOf(entries, centsAboveAgreedFee)),
      cantidad: entries.filter(centsAboveAgreedFee).length,
    },
    {
      tipo: 'otra_moneda',
      tono: 'aviso',
      titulo: 'Cargos bancarios en dólares',
      detalle: 'No se suman a estos totales en pesos. Están en Bancos.',
      importe: null,
      cantidad: bankChargesInPeriod(scope).filter(({ currency }) => currency !== 'ARS').length,
    },
  ].filter(({ cantidad }) => cantidad)
