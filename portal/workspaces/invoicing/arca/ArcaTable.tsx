import { memo, useState } from 'react'
import { arcaVoucherKey, toBillingRow } from '#core/api/invoicing/billingList.ts'
import type { ArcaVoucher } from '#core/api/invoicing/listRecords.ts'
import { DetailDrawer, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { MISSING } from '#locale/formatNumbers.ts'
import { formatAmount } from '../invoice/amounts.ts'
import { ArcaFields } from '../parts/ArcaFields.tsx'
import { counterpartyName, formatArcaDate, voucherLabel } from './arcaVouchers.ts'

/**
 * The classes that keep the total visible in a narrow table. First the CUIT is hidden, then date and name are shown
 * below the voucher.
 */
const NARROW_LAYOUT =
  '@max-3xl:[&_tr>:nth-child(4)]:hidden @max-xl:[&_tr>:is(:nth-child(1),:nth-child(3))]:not-only:hidden'

const formatTotal = ({ totalCentavos, moneda }: ArcaVoucher) => formatAmount(totalCentavos, moneda)

const createColumns = (counterpartyLabel: string): Columns<ArcaVoucher> => [
  { key: 'date', header: 'Fecha', tabular: true, render: ({ fecha }) => formatArcaDate(fecha) },
  {
    key: 'voucher',
    header: 'Comprobante',
    tabular: true,
    render: (voucher) => (
      <div className="@xl:whitespace-nowrap">
        <div className="font-semibold">{voucherLabel(voucher)}</div>
        <div className="@xl:hidden text-note">
          {counterpartyName(voucher)} · {formatArcaDate(voucher.fecha)}
        </div>
        {voucher.cae && <div className="text-caption text-muted leading-4">CAE {voucher.cae}</div>}
      </div>
    ),
  },
  { key: 'party', header: counterpartyLabel, truncate: 360, render: counterpartyName },
  {
    key: 'document',
    header: 'CUIT',
    render: ({ documento }) => <span className="figures">{documento || MISSING}</span>,
  },
  {
    key: 'total',
    header: 'Total',
    align: 'right',
    render: (voucher) => <span className="font-semibold">{formatTotal(voucher)}</span>,
  },
]

/** `counterpartyLabel` is "Cliente" for issued vouchers and "Proveedor" for received ones. */
export const ArcaTable = memo(
  ({ vouchers, counterpartyLabel }: { vouchers: ArcaVoucher[]; counterpartyLabel: string }) => {
    const [chosen, setChosen] = useState<ArcaVoucher>()
    return (
      <>
        <DataTable
          label="Comprobantes en ARCA"
          columns={createColumns(counterpartyLabel)}
          rows={vouchers}
          rowKey={arcaVoucherKey}
          onRowClick={setChosen}
          className={NARROW_LAYOUT}
        />
        {chosen && (
          <DetailDrawer
            open
            onOpenChange={() => setChosen(undefined)}
            title={voucherLabel(chosen)}
            subtitle={`${counterpartyName(chosen)} · ${formatArcaDate(chosen.fecha)}`}
            amount={formatTotal(chosen)}
          >
            <DetailSection title="Información de ARCA (Mis Comprobantes)">
              <ArcaFields
                voucher={toBillingRow(chosen)}
                name={{ label: 'Tipo y número', value: voucherLabel(chosen), copyValue: chosen.comprobante }}
                counterparty={{ label: counterpartyLabel, value: counterpartyName(chosen) }}
                documentLabel="CUIT / Documento"
              />
            </DetailSection>
          </DetailDrawer>
        )}
      </>
    )
  },
)
