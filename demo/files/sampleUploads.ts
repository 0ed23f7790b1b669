import { formatCsv } from '#locale/csv.ts'
import type { Upload } from '../agent/conversation.ts'
import { createWholesalePriceList } from '../agent/productStock.ts'
import { formatMoney } from '../agent/recordsForQuestion.ts'
import { sumOf } from '../company/sums.ts'
import type { Trade } from '../company/trade/trade.ts'
import { writePdfReport } from './write/pdfReport.ts'

function createUpload(id: string, name: string, type: string, content: Uint8Array): Upload {
  return { id, name, type, size: content.length, bytes: new Uint8Array(content) }
}

/** Returns what the administrator attached earlier: a stock count, and a supplier's quotation. */
export function sampleUploads(trade: Trade): Upload[] {
  const products = createWholesalePriceList(trade)
  const counted = products.map(({ sku, name, stock }) => [sku, name, stock])
  const offered = products.filter(({ line }) => line === 'Papel')
  const quotation = writePdfReport({
    title: 'Cotización',
    subtitle: `${offered[0]?.supplierName} · precios sin IVA`,
    columns: [
      ['Producto', 56],
      ['Cantidad', 335],
      ['Importe', 0],
    ],
    rows: [
      ...offered.map(({ name, costCents }) => [name, '50', formatMoney(50 * costCents)]),
      ['Total', '', formatMoney(50 * sumOf(offered, ({ costCents }) => costCents))],
    ],
  })
  return [
    createUpload(
      'conteo',
      'Conteo del depósito.csv',
      'text/csv',
      Buffer.from(formatCsv([['Código', 'Producto', 'Unidades'], ...counted], 'semicolon')),
    ),
    createUpload('cotizacion', 'Cotización de papel.pdf', 'application/pdf', quotation),
  ]
}
