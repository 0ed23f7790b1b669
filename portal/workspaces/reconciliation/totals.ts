import type { SideCounts } from '#core/api/bankAccountingRecords.ts'
import { errorMessage } from '#core/api/errors.ts'
import { getLanguage } from '#locale/language.ts'
import { reconciliationPhrases } from '#locale/texts/reconciliation.ts'
import { type Translator, textsIn } from '#locale/translate.ts'
import { currenciesOf, type Movements } from './movements.ts'

const textsInCurrentLanguage = () => textsIn(getLanguage(), reconciliationPhrases)

/**
 * Adds up the movements in whole cents. `signB` is -1 if the amounts of side B have the opposite sign, otherwise 1.
 * Throws an error with the message to show if an amount is invalid.
 */
export function selectionTotals(movements: Movements, signB = 1) {
  const t = textsInCurrentLanguage()
  const sums = { banco: 0, contabilidad: 0, creditos: 0, debitos: 0 }
  for (const { lado, importe_centavos: cents } of movements) {
    if (!Number.isSafeInteger(cents)) {
      throw new Error(
        t.pair(
          'Un movimiento no tiene un importe válido de la fuente.',
          'A transaction has no valid amount from its source.',
        ),
      )
    }
    sums[lado] += cents
    sums[cents > 0 ? 'creditos' : 'debitos'] += Math.abs(cents)
  }
  const totals = { ...sums, diferencia: sums.banco - sums.contabilidad * signB }
  if (!Object.values(totals).every(Number.isSafeInteger)) {
    throw new Error(t.pair('Los totales exceden la precisión admitida.', 'The totals exceed the supported precision.'))
  }
  return { ...totals, cantidad: movements.length }
}

export const mixedCurrenciesMessage = (t: Translator<typeof reconciliationPhrases>) =>
  t.pair(
    'No se pueden sumar movimientos de distintas monedas.',
    'Transactions in different currencies cannot be added up.',
  )

export type Tally = { totals?: ReturnType<typeof selectionTotals>; currency?: string; problem?: string }

/** Returns the totals, or the reason why they cannot be calculated. Movements can be reconciled without totals too. */
export function trySumMovements(movements: Movements, signB?: number): Tally {
  const t = textsInCurrentLanguage()
  const [currency, another] = currenciesOf(movements)
  if (another) return { problem: mixedCurrenciesMessage(t) }
  try {
    return { totals: selectionTotals(movements, signB), currency }
  } catch (error) {
    return { problem: errorMessage(error) }
  }
}

export type Progress = ReturnType<typeof sideProgress>

/**
 * Adds the counts of both sides. Percentages are rounded down, so that 100 % means all, and are null without movements.
 */
export function sideProgress(a: SideCounts, b: SideCounts) {
  const total = a.total + b.total
  const confirmados = a.confirmados + b.confirmados
  const propuestos = a.propuestos + b.propuestos
  const cruzados = confirmados + propuestos
  const share = (count: number) => (total ? Math.floor((count * 100) / total) : null)
  return {
    total,
    confirmados,
    propuestos,
    cruzados,
    pendientes: a.pendientes + b.pendientes,
    pct: share(confirmados),
    pctCruzado: share(cruzados),
    totalA: a.total,
    confirmadosA: a.confirmados,
    propA: a.propuestos,
    pendA: a.pendientes,
    totalB: b.total,
    confirmadosB: b.confirmados,
    propB: b.propuestos,
    pendB: b.pendientes,
  }
}

/** Returns whether all movements are reconciled. A period without movements does not count as finished. */
export const isFinished = ({ total, pendientes, propuestos }: Progress) => total > 0 && !pendientes && !propuestos
