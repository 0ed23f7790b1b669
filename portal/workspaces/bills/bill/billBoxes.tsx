import type { ReactNode } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { ReceivedBillDetail } from '#core/api/billRecords.ts'
import { BuildingLibraryIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'
import { EmptyBoxText, RecordBox } from '#workspaces/shared/analytics/record/RecordPanel.tsx'
import { useBillsTexts } from '../billsTexts.ts'

const MAX_EXTRA_FIELDS = 6

type Props = { bill: ReceivedBillDetail }

const LabeledLine = ({ value, children }: { value: string; children: ReactNode }) => (
  <div className="flex items-baseline justify-between gap-3">
    <div className="wrap-anywhere min-w-0">{children}</div>
    <span className="figures">{value}</span>
  </div>
)

export function LineItems({ bill: { lineas, total, moneda } }: Props) {
  const t = useBillsTexts()
  return (
    <RecordBox title={t('bill.lines')}>
      {lineas.length ? (
        <ul className="divide-y divide-line/60 *:px-3 *:py-1.5">
          {lineas.map(({ descripcion, familia, jurisdiccion, alicuota: rate, importe }, index) => (
            <li key={index}>
              <LabeledLine value={formatMoney(importe, moneda)}>
                {descripcion}
                <div className="text-caption text-muted empty:hidden">
                  {joinWithDots(familia, jurisdiccion, rate != null && `${formatNumber(rate, 4)} %`)}
                </div>
              </LabeledLine>
            </li>
          ))}
          <li className="font-semibold">
            <LabeledLine value={formatMoney(total, moneda)}>{t('bill.total')}</LabeledLine>
          </li>
        </ul>
      ) : (
        <EmptyBoxText>{t('bill.no_lines')}</EmptyBoxText>
      )}
    </RecordBox>
  )
}

export function BankPayment({ bill: { pago_banco: debit, pagada, moneda } }: Props) {
  const t = useBillsTexts()
  return (
    <RecordBox title={t('bill.payment')}>
      {debit ? (
        <div className="grid grid-cols-1 gap-1 px-3 py-2.5">
          <p className="flex items-center gap-2 font-semibold text-ok">
            <BuildingLibraryIcon />
            {debit.banco || t('bill.matched')}
          </p>
          <LabeledLine value={formatDate(debit.fecha)}>{t('bill.debit_date')}</LabeledLine>
          {debit.importe != null && (
            <LabeledLine value={formatMoney(debit.importe, moneda)}>{t('bill.debited')}</LabeledLine>
          )}
          {debit.descripcion && (
            <p title={debit.descripcion} className="truncate text-caption text-muted">
              {debit.descripcion}
            </p>
          )}
        </div>
      ) : (
        <EmptyBoxText>{t(pagada ? 'bill.paid_by_hand' : 'bill.no_debit')}</EmptyBoxText>
      )}
    </RecordBox>
  )
}

export function ExtraFields({ bill }: Props) {
  const t = useBillsTexts()
  const entries = Object.entries(bill.extra ?? {})
  if (!entries.length) return null
  const plain = entries.filter(([, value]) => value !== '' && typeof value !== 'object').slice(0, MAX_EXTRA_FIELDS)
  return (
    <RecordBox title={t('bill.extra')}>
      <dl className="grid grid-cols-2 gap-x-4 gap-y-2 px-3 py-2.5 empty:hidden">
        {plain.map(([name, value]) => (
          <div key={name} className="*:truncate">
            <dt className="text-caption text-muted first-letter:uppercase">{name.replaceAll('_', ' ')}</dt>
            <dd title={String(value)}>{String(value)}</dd>
          </div>
        ))}
      </dl>
    </RecordBox>
  )
}
