import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import type { Cents } from '#locale/money.ts'
import { readQuantity } from '../../shared/figures.ts'
import type { NewWithholding } from '../records.ts'

/** In cents; half a cent goes up. Only a preview: the server works out what is withheld. */
export function withholdingAmount(baseCents: Cents, rateBp: number, minimumCents = 0): number {
  if (![baseCents, rateBp, minimumCents].every(Number.isFinite)) return 0
  const taxable = Math.round(baseCents) - Math.max(0, Math.round(minimumCents))
  return taxable > 0 && rateBp > 0 ? Math.round((taxable * rateBp) / 10_000) : 0
}

/** A typed percentage in basis points. One that is negative or no number is 0. */
export const readRate = (percent: string) => Math.max(0, Math.round((readQuantity(percent) ?? 0) * 100))

/** A withholding as it is typed. Without a base it is taken from the gross. */
export type WithholdingRow = {
  key: number
  tipo: NewWithholding['tipo']
  jurisdiccion: string
  base: TypedAmount
  minimo: TypedAmount
  alicuotaPct: string
}

export const rowAfter = (rows: WithholdingRow[]): WithholdingRow => ({
  key: (rows.at(-1)?.key ?? 0) + 1,
  tipo: 'ganancias_rg830',
  jurisdiccion: '',
  base: null,
  minimo: null,
  alicuotaPct: '2',
})

/** Undefined while one of its amounts cannot be read. */
export function readRow(row: WithholdingRow, gross: TypedAmount) {
  const [baseCentavos, minimoNoImponibleCentavos] = [row.base ?? gross ?? 0, row.minimo ?? 0]
  if (baseCentavos === 'invalid' || minimoNoImponibleCentavos === 'invalid') return undefined
  const { tipo, jurisdiccion } = row
  const alicuotaBp = readRate(row.alicuotaPct)
  const sent: NewWithholding = { tipo, jurisdiccion, regimen: '', baseCentavos, minimoNoImponibleCentavos, alicuotaBp }
  return { sent, cents: withholdingAmount(baseCentavos, alicuotaBp, minimoNoImponibleCentavos) }
}

/** Undefined while an amount cannot be read: a net that left it out would pass for the right one. */
export function previewOrder(typedGross: TypedAmount, rows: WithholdingRow[]) {
  const read = rows.flatMap((row) => readRow(row, typedGross) ?? [])
  if (typedGross === 'invalid' || read.length < rows.length) return undefined
  const gross = typedGross ?? 0
  const withheld = read.reduce((sum, { cents }) => sum + cents, 0)
  return { gross, withheld, net: Math.max(0, gross - withheld), retenciones: read.map(({ sent }) => sent) }
}
