/*
 * Fetches one settlement and shows it as a record panel: amounts and warnings first, then
 * deductions, bank credit and sales. The list row supplies the platform and id for the request and
 * goes on to the bank block, while the other figures come from the fetched record. The two
 * permission flags pass unchanged from the props to both parts, where they decide which figures
 * and blocks are rendered.
 */
import { joinWithDots } from '#base/text.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { SettlementDetailRecord, SettlementRow } from '#core/api/settlementRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import { classNames } from '#core/ui/classNames.ts'
import { AlertCircleIcon, AlertsIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, formatPercent } from '#locale/formatNumbers.ts'
import { RecordFigure, RecordFigures, RecordPanel } from '../analytics/record/RecordPanel.tsx'
import { useRecordDetail } from '../analytics/record/useRecordDetail.ts'
import { Platform } from '../analytics/tables/cells.tsx'
import { BankBlock, DeductionsBlock, SalesBlock } from './settlementBlocks.tsx'
import { createSettlementCsv, formatSettlementForClipboard } from './settlementExports.ts'
import { settlementNumber, useSettlementTexts } from './settlementLabels.ts'

/**
 * Merges this name into the shared `CacheNames` interface. It is the first element of the query
 * key used below, so the two must stay the same.
 */
declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'settlement-detail'> {}
}

type Props = {
  row: Pick<SettlementRow, 'platform' | 'ext_id' | 'estado_banco' | 'fecha_acreditacion'>
  sociedad?: string
  puedeVerImpuestos: boolean
  puedeVerConciliacion: boolean
}

type PartProps = Props & { record: SettlementDetailRecord }

/**
 * The array order is the order on screen. `as const` keeps `field` and `text` as literal types, so
 * that they can index the record and select a text.
 */
const DIFFERENCES = [
  {
    field: 'diferencia_cierre',
    text: 'settlement.unbalanced',
    icon: AlertCircleIcon,
    className: 'bg-bad-soft text-bad',
  },
  {
    field: 'diferencia_ventas',
    text: 'settlement.unlike_sales',
    icon: AlertsIcon,
    className: 'bg-warn-soft text-warn',
  },
] as const

/**
 * Without `puedeVerImpuestos`, only the gross and net figures remain. A difference gets its line
 * unless it is null or undefined, so 0 would be shown as well. A missing net amount loses the
 * green color.
 */
function Amounts({ record, puedeVerImpuestos }: PartProps) {
  const t = useSettlementTexts()
  return (
    <>
      <RecordFigures>
        <RecordFigure label={t('settlement.gross')}>{formatMoney(record.bruto)}</RecordFigure>
        {puedeVerImpuestos && (
          <>
            <RecordFigure label={t('settlement.fees')}>{formatMoney(record.comisiones)}</RecordFigure>
            <RecordFigure label={t('settlement.taxes')}>{formatMoney(record.impuestos)}</RecordFigure>
            <RecordFigure label={t('settlement.effective_rate')} className="text-accent">
              {formatPercent(record.alicuota_efectiva)}
            </RecordFigure>
          </>
        )}
        <RecordFigure label={t('settlement.net_settled')} className={record.neto == null ? undefined : 'text-ok'}>
          {formatMoney(record.neto)}
        </RecordFigure>
      </RecordFigures>
      {DIFFERENCES.filter(({ field }) => record[field] != null).map(({ field, text, icon: Icon, className }) => (
        <p
          key={field}
          className={classNames('flex gap-2 rounded-control px-3 py-2 font-semibold tabular-nums', className)}
        >
          <Icon className="mt-0.5 size-4 shrink-0" />
          <span>{t(text, { amount: formatMoney(record[field]) })}</span>
        </p>
      ))}
    </>
  )
}

function DeductionsBankAndSales({ record, row, puedeVerImpuestos, puedeVerConciliacion }: PartProps) {
  // Two columns need deductions on the left and something to put beside them. With taxes visible
  // but no reconciliation right and 0 sales, the deductions keep the full width; a single sale is
  // enough to split the grid.
  const sideBySide = puedeVerImpuestos && (puedeVerConciliacion || record.ventas_cantidad > 0)
  return (
    <div className={classNames('grid grid-cols-1 items-start gap-3', sideBySide && '@4xl:grid-cols-[7fr_5fr]')}>
      {puedeVerImpuestos && <DeductionsBlock concepts={record.conceptos} />}
      <div className="grid grid-cols-1 gap-3">
        {puedeVerConciliacion && <BankBlock row={row} credit={record.acreditacion} />}
        <SalesBlock record={record} />
      </div>
    </div>
  )
}

export function SettlementDetailPanel(props: Props) {
  const { row, sociedad = '' } = props
  const { platform, ext_id } = row
  const t = useSettlementTexts()
  // The key repeats each value that the request sends. A new request parameter must be added to
  // both, or different settlements would share one cache entry.
  const query = useRecordDetail(['settlement-detail', platform, ext_id, sociedad], (signal) =>
    apiClient.settlementDetail({ platform, ext_id, sociedad }, signal),
  )
  // The title, facts and exports are functions because they need the fetched record. The
  // presentation date is listed only if it differs from the payment date: 2026-06-10 and
  // 2026-06-18 give two facts, two equal dates give one.
  return (
    <RecordPanel
      query={query}
      failed={t('settlement.failed')}
      title={(record) => (
        <Platform code={platform} name={joinWithDots(record.plataforma_nombre, settlementNumber(record))} />
      )}
      facts={({ fecha, fecha_presentacion: presented, banco }) => [
        fecha && t('settlement.paid_on', { date: formatDate(fecha) }),
        presented && presented !== fecha && t('settlement.presented_on', { date: formatDate(presented) }),
        banco,
      ]}
      copy={(record) => formatSettlementForClipboard(record, t)}
      csv={(record) => createSettlementCsv(record, t)}
    >
      {(record) => (
        <>
          <Amounts {...props} record={record} />
          <DeductionsBankAndSales {...props} record={record} />
        </>
      )}
    </RecordPanel>
  )
}
