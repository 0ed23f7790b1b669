/*
 * Computes the totals of an invoice draft from its lines and from prices and other taxes that are
 * still typed text. Each line is computed alone and is undefined if its data is missing, invalid
 * or too large. One such line makes the net, VAT and total of the invoice null, while the other
 * sums still cover the remaining lines.
 */
import { clamp } from '#base/values.ts'
import type { InvoiceItem, InvoiceTotals } from '#core/api/invoicing/invoiceRecords.ts'
import { divideRounded, parseMoneyCents, parseQuantityMicros } from './amounts.ts'

const WHOLE_BP = 10_000n
const MICROS = 1_000_000n
const UNKNOWN_LINE = { netCents: null, vatCents: null, totalCents: null }

/** `bp` is the VAT rate in basis points. It is undefined for a line without VAT. */
type Line = Pick<InvoiceItem, 'taxType'> & { net: number; vat: number; bp?: number }

function computeLineAmounts(item: InvoiceItem, priceText: string | undefined, voucherLetter: string): Line | undefined {
  const { taxType, vatBp: bp } = item
  const quantity = parseQuantityMicros(item.quantity)
  const price = parseMoneyCents(priceText)
  if (quantity === null || price === null) return undefined
  // The clamp stops a discount above 100% from making the line negative. `BigInt` throws on
  // fractions, hence the rounding.
  const discount = BigInt(clamp(Math.round(item.discountBp || 0), 0, Number(WHOLE_BP)))
  // Divides once, at the end, so only one rounding occurs: half a unit at 1 cent gives 0.5, which
  // becomes 1.
  const gross = divideRounded(BigInt(price) * quantity * (WHOLE_BP - discount), MICROS * WHOLE_BP)
  if (gross === null) return undefined
  // Comes before the rate check, because these lines need no rate. Without `bp`, they also stay
  // out of `vatGroups`.
  if (taxType !== 'taxed' || voucherLetter === 'C') return { taxType, net: gross, vat: 0 }
  if (bp === null || !Number.isInteger(bp)) return undefined

  if (item.priceIncludesVat) {
    // At 10.5%, 10000 cents give a net of 9050. VAT is the remainder, 950, so both parts always
    // add up to the gross.
    const net = divideRounded(BigInt(gross) * WHOLE_BP, WHOLE_BP + BigInt(bp))
    return net === null ? undefined : { taxType, net, vat: gross - net, bp }
  }
  const vat = divideRounded(BigInt(gross) * BigInt(bp), WHOLE_BP)
  return vat === null || !Number.isSafeInteger(gross + vat) ? undefined : { taxType, net: gross, vat, bp }
}

const sumNetOrVat = (lines: Line[], part: 'net' | 'vat') => lines.reduce((total, line) => total + line[part], 0)

/**
 * Computes the totals of a draft while it is being edited, with exact integers. VAT is rounded for each line, after the
 * discount.
 */
export function computeInvoiceTotals(
  items: readonly InvoiceItem[],
  priceTexts: readonly string[],
  taxTexts: readonly string[],
  voucherLetter: string,
): InvoiceTotals {
  const lines = items.map((item, index) => computeLineAmounts(item, priceTexts[index], voucherLetter))
  const complete = lines.filter((line) => line !== undefined)
  const { taxed = [], exempt = [], untaxed = [] } = Object.groupBy(complete, ({ taxType }) => taxType)
  // Unlike a bad line, an empty or invalid tax counts as 0 and does not make the invoice
  // incomplete.
  const taxCents = taxTexts.reduce((total, text) => total + (parseMoneyCents(text) ?? 0), 0)
  const totalCents = sumNetOrVat(complete, 'net') + sumNetOrVat(complete, 'vat') + taxCents
  const incomplete = !items.length || complete.length < items.length || !Number.isSafeInteger(totalCents)

  return {
    ...(incomplete
      ? UNKNOWN_LINE
      : { netCents: sumNetOrVat(taxed, 'net'), vatCents: sumNetOrVat(complete, 'vat'), totalCents }),
    exemptCents: sumNetOrVat(exempt, 'net'),
    untaxedCents: sumNetOrVat(untaxed, 'net'),
    taxCents,
    vatGroups: [...Map.groupBy(complete, ({ bp }) => bp)]
      .flatMap(([bp, group]) =>
        bp === undefined ? [] : { bp, baseCents: sumNetOrVat(group, 'net'), amountCents: sumNetOrVat(group, 'vat') },
      )
      .sort((a, b) => b.bp - a.bp),
    lines: lines.map((line) =>
      line ? { netCents: line.net, vatCents: line.vat, totalCents: line.net + line.vat } : UNKNOWN_LINE,
    ),
    incomplete,
  }
}
