// A single select sets the VAT of a line or a product. Its values are `exempt`, `untaxed`, a rate in basis points, or
// empty if the rate is not known yet.
import type { InvoicingProduct, InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'

export type Vat = Pick<InvoicingProduct, 'taxType' | 'vatBp'>

export const NO_VAT_LABELS = { exempt: 'Exento', untaxed: 'No gravado' }

export const createVatChoices = (
  rates: InvoicingSetup['vat'],
  emptyLabel: string,
): Array<[string | number, string]> => [
  ['', emptyLabel],
  ...rates.map(({ bp, name }): [number, string] => [bp, name]),
  ...Object.entries(NO_VAT_LABELS),
]

export const toVatChoice = ({ taxType, vatBp }: Partial<Vat>) => (taxType === 'taxed' ? (vatBp ?? '') : taxType)

export function parseVatChoice(choice: string): Vat {
  if (choice === 'exempt' || choice === 'untaxed') return { taxType: choice, vatBp: 0 }
  return { taxType: 'taxed', vatBp: choice ? Number(choice) : null }
}
