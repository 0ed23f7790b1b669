import type { ArcaDirection, ArcaVoucher } from '#core/api/invoicing/listRecords.ts'
import { formatDateOrEmpty } from '#locale/formatDates.ts'
import { formatCsvAmount, saveCsv } from '../parts/csvExport.ts'

const VOUCHER_TYPE_NAMES: Record<number, string> = {
  1: 'Factura A',
  2: 'Nota de débito A',
  3: 'Nota de crédito A',
  6: 'Factura B',
  7: 'Nota de débito B',
  8: 'Nota de crédito B',
  11: 'Factura C',
  12: 'Nota de débito C',
  13: 'Nota de crédito C',
  51: 'Factura M',
  201: 'Factura de crédito A',
  206: 'Factura de crédito B',
  211: 'Factura de crédito C',
}

export const DIRECTIONS = {
  emitidos: { label: 'Emitidos', counterpartyLabel: 'Cliente', placeholder: 'Buscar cliente, CUIT o número…' },
  recibidos: { label: 'Recibidos', counterpartyLabel: 'Proveedor', placeholder: 'Buscar proveedor, CUIT o número…' },
}

export const voucherLabel = ({ tipo, comprobante }: ArcaVoucher) =>
  `${VOUCHER_TYPE_NAMES[tipo] ?? 'Comprobante'} ${comprobante}`

export const counterpartyName = ({ contraparte }: ArcaVoucher) => contraparte || 'Sin nombre'

export const formatArcaDate = (date: string | null | undefined) => formatDateOrEmpty(date?.slice(0, 10))

export function exportArcaCsv(vouchers: ArcaVoucher[], direction: ArcaDirection) {
  const lines = vouchers.map((voucher) => {
    const { fecha, contraparte, documento, moneda, totalCentavos, cae } = voucher
    return [
      formatArcaDate(fecha),
      voucherLabel(voucher),
      contraparte,
      documento,
      moneda,
      formatCsvAmount(totalCentavos),
      cae,
    ]
  })
  const head = ['Fecha', 'Comprobante', DIRECTIONS[direction].counterpartyLabel, 'CUIT', 'Moneda', 'Total', 'CAE']
  saveCsv([head, ...lines], `arca-${direction}.csv`)
}
