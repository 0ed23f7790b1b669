import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatQuantity } from '../../shared/figures.ts'
import { formatArsCents } from '../booksLabels.ts'
import { BooksNotice } from '../parts/notices.tsx'
import type { VatBook, VatBookVoucher } from './vatBookApi.ts'

const voucherLabel = ({ tipoComprobante, puntoVenta, numero }: VatBookVoucher) =>
  `T${tipoComprobante} ${String(puntoVenta).padStart(4, '0')}-${String(numero).padStart(8, '0')}`

const renderWithoutWrap = (text: string) => <span className="figures">{text}</span>

const COLUMNS: Columns<VatBookVoucher> = [
  { key: 'fecha', header: 'Fecha', render: ({ fecha }) => renderWithoutWrap(fecha) },
  { key: 'comprobante', header: 'Comprobante', render: (voucher) => renderWithoutWrap(voucherLabel(voucher)) },
  { key: 'doc', header: 'CUIT / Doc', render: ({ docNro }) => renderWithoutWrap(docNro) },
  { key: 'nombre', header: 'Razón social', truncate: 360, render: ({ razonSocial }) => razonSocial },
  { key: 'neto', header: 'Neto', align: 'right', render: (voucher) => formatArsCents(voucher.netoGravadoCentavos) },
  { key: 'iva', header: 'IVA', align: 'right', render: (voucher) => formatArsCents(voucher.ivaCentavos) },
  {
    key: 'total',
    header: 'Total',
    align: 'right',
    render: (voucher) => <span className="font-semibold">{formatArsCents(voucher.totalCentavos)}</span>,
  },
]

export function VatBookView({ book, tipo }: { book: VatBook; tipo: string }) {
  const { cantidad, totales, incompletos, comprobantes } = book
  const figures = {
    Comprobantes: formatQuantity(cantidad),
    'Neto gravado': formatArsCents(totales.netoGravadoCentavos),
    IVA: formatArsCents(totales.ivaCentavos),
    Total: formatArsCents(totales.totalCentavos),
  }
  return (
    <>
      <div className="grid gap-3 px-4.5 pb-2">
        <dl className="grid grid-cols-2 gap-2 @3xl:grid-cols-4">
          {Object.entries(figures).map(([name, figure]) => (
            <div key={name} className="rounded-control bg-soft px-3 py-2.5">
              <dt className="text-muted text-note">{name}</dt>
              <dd className="figures font-bold text-compact @xl:text-heading">{figure}</dd>
            </div>
          ))}
        </dl>
        {incompletos > 0 && (
          <BooksNotice>
            Hay {incompletos} comprobante(s) con datos faltantes en la fuente: revisalos antes de presentar en ARCA.
          </BooksNotice>
        )}
      </div>
      <DataTable
        sticky
        label={`Comprobantes de ${tipo}`}
        maxHeight="68vh"
        rows={comprobantes}
        columns={COLUMNS}
        rowKey={(_, index) => index}
        empty={`No hay comprobantes de ${tipo} en este período.`}
      />
    </>
  )
}
