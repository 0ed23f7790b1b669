import { joinWithDots } from '#base/text.ts'
import type {
  SettlementBankCredit,
  SettlementConcept,
  SettlementDetailRecord,
  SettlementRow,
} from '#core/api/settlementRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatDateOrEmpty } from '#locale/formatDates.ts'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { EmptyBoxText, RecordBox, RecordLines } from '../analytics/record/RecordPanel.tsx'
import { Platform } from '../analytics/tables/cells.tsx'
import { BankStatusBadge } from './BankStatusBadge.tsx'
import { deductionCategoryLabel, type SettlementTexts, useSettlementTexts } from './settlementLabels.ts'

/** In a narrow panel, the columns for base and rate are hidden, and their values are shown below the concept. */
const CONCEPTS_TABLE = '[&_tr>*]:px-3! @max-lg:[&_tr>:is(:nth-child(2),:nth-child(3))]:hidden print:max-h-none!'

function Concept({ concept: { concepto, categoria, jurisdiccion, base, alicuota } }: { concept: SettlementConcept }) {
  const label = deductionCategoryLabel(categoria, useSettlementTexts())
  return (
    <>
      <div className="wrap-anywhere flex flex-wrap items-center gap-x-2">
        {concepto} {label && <Pill className="font-medium">{label}</Pill>}
      </div>
      <div className="text-caption text-muted">{jurisdiccion}</div>
      <div className="figures @lg:hidden text-caption text-muted">
        {joinWithDots(base != null && formatMoney(base), alicuota != null && formatPercent(alicuota))}
      </div>
    </>
  )
}

const createConceptColumns = (t: SettlementTexts): Columns<SettlementConcept> => [
  { key: 'concepto', header: t('settlement.concept'), render: (concept) => <Concept concept={concept} /> },
  { key: 'base', header: t('settlement.base'), align: 'right', render: ({ base }) => formatMoney(base) },
  { key: 'alicuota', header: t('settlement.rate'), align: 'right', render: ({ alicuota }) => formatPercent(alicuota) },
  {
    key: 'importe',
    header: t('settlement.amount'),
    align: 'right',
    render: ({ importe }) => <span className="font-semibold">{formatMoney(importe)}</span>,
  },
]

export function DeductionsBlock({ concepts }: { concepts: SettlementConcept[] }) {
  const t = useSettlementTexts()
  const title = t('settlement.deductions', { n: formatNumber(concepts.length) })
  return (
    <RecordBox title={title}>
      {concepts.length ? (
        <DataTable
          sticky
          label={title}
          maxHeight={380}
          columns={createConceptColumns(t)}
          rows={concepts}
          rowKey={({ concepto_codigo }, index) => `${concepto_codigo} ${index}`}
          className={CONCEPTS_TABLE}
        />
      ) : (
        <EmptyBoxText>{t('settlement.no_deductions')}</EmptyBoxText>
      )}
    </RecordBox>
  )
}

type BankProps = {
  row: Pick<SettlementRow, 'estado_banco' | 'fecha_acreditacion'>
  credit: SettlementBankCredit | null
}

export function BankBlock({ row, credit }: BankProps) {
  const t = useSettlementTexts()
  const day = credit?.fecha || row.fecha_acreditacion
  return (
    <RecordBox
      title={t('settlement.credit')}
      aside={<BankStatusBadge status={row.estado_banco} fecha={day} className="flex-row-reverse gap-2" />}
    >
      {credit ? (
        <div className="px-3 py-2">
          <div className="flex items-center justify-between gap-3">
            <Platform code={credit.plataforma} name={credit.plataforma} size={18} />
            <span className="figures font-semibold text-ok">{formatMoney(credit.importe)}</span>
          </div>
          <div className="wrap-anywhere text-caption text-muted">{credit.descripcion}</div>
        </div>
      ) : (
        <EmptyBoxText>{t('settlement.no_credit')}</EmptyBoxText>
      )}
    </RecordBox>
  )
}

export function SalesBlock({ record: { ventas, ventas_cantidad, ventas_bruto } }: { record: SettlementDetailRecord }) {
  const t = useSettlementTexts()
  const Box = ventas.length ? RecordLines : RecordBox
  const formatInstallments = (n: number) => t('settlement.installments', { n })
  return (
    <Box
      title={t('settlement.sales', { n: formatNumber(ventas_cantidad) })}
      aside={ventas_bruto != null && <span className="figures">{formatMoney(ventas_bruto)}</span>}
    >
      {ventas.length ? (
        <ul className="divide-y divide-line/60 tabular-nums">
          {ventas.map(({ ext_id, cupon, fecha, comercio, tarjeta, cuotas, bruto }) => (
            <li key={ext_id} className="flex items-center justify-between gap-3 px-3 py-1.5">
              <div className="wrap-anywhere min-w-0">
                {cupon || ext_id}
                <div className="text-caption text-muted">
                  {joinWithDots(formatDateOrEmpty(fecha), comercio, tarjeta, cuotas && formatInstallments(cuotas))}
                </div>
              </div>
              <span className="figures">{formatMoney(bruto)}</span>
            </li>
          ))}
        </ul>
      ) : (
        <EmptyBoxText>{t('settlement.no_sales')}</EmptyBoxText>
      )}
    </Box>
  )
}
