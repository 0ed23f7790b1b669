import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import type { Cents } from '#locale/money.ts'
import { parseQuantity } from '../../shared/figures.ts'
import type { NewWithholding } from '../records.ts'

/**
 * Returns the amount to withhold, rounded to whole cents. This is only a preview, because the server calculates the
 * real amount.
 */
export function withholdingAmount(baseCents: Cents, rateBp: number, minimumCents = 0): number {
  if (![baseCents, rateBp, minimumCents].every(Number.isFinite)) return 0
  const taxable = Math.round(baseCents) - Math.max(0, Math.round(minimumCents))
  return taxable > 0 && rateBp > 0 ? Math.round((taxable * rateBp) / 10_000) : 0
}

/** Parses a typed percentage into basis points: "3,5" gives 350. Negative and invalid input gives 0. */
export const parseRateInBasisPoints = (percent: string) => Math.max(0, Math.round((parseQuantity(percent) ?? 0) * 100))

/** A withholding as typed in the form. If `base` is empty, the gross amount of the payment order is used. */
export type WithholdingRow = {
  key: number
  tipo: NewWithholding['tipo']
  jurisdiccion: string
  base: TypedAmount
  minimo: TypedAmount
  alicuotaPct: string
}

export const createWithholdingRow = (rows: WithholdingRow[]): WithholdingRow => ({
  key: (rows.at(-1)?.key ?? 0) + 1,
  tipo: 'ganancias_rg830',
  jurisdiccion: '',
  base: null,
  minimo: null,
  alicuotaPct: '2',
})

/** Returns the withholding to send and its amount, or undefined if one of the typed amounts is invalid. */
export function parseWithholdingRow(row: WithholdingRow, gross: TypedAmount) {
  const [baseCentavos, minimoNoImponibleCentavos] = [row.base ?? gross ?? 0, row.minimo ?? 0]
  if (baseCentavos === 'invalid' || minimoNoImponibleCentavos === 'invalid') return undefined
  const { tipo, jurisdiccion } = row
  const alicuotaBp = parseRateInBasisPoints(row.alicuotaPct)
  const withholding: NewWithholding = {
    tipo,
    jurisdiccion,
    regimen: '',
    baseCentavos,
    minimoNoImponibleCentavos,
    alicuotaBp,
  }
  return { withholding, cents: withholdingAmount(baseCentavos, alicuotaBp, minimoNoImponibleCentavos) }
}

/**
 * Returns the totals of the form. If a typed amount is invalid, returns undefined, because totals without it would look
 * correct.
 */
export function calculatePreviewTotals(typedGross: TypedAmount, rows: WithholdingRow[]) {
  const parsedRows = rows.flatMap((row) => parseWithholdingRow(row, typedGross) ?? [])
  if (typedGross === 'invalid' || parsedRows.length < rows.length) return undefined
  const gross = typedGross ?? 0
  const withheld = parsedRows.reduce((sum, { cents }) => sum + cents, 0)
  return {
    gross,
    withheld,
    net: Math.max(0, gross - withheld),
    retenciones: parsedRows.map(({ withholding }) => withholding),
  }
}
