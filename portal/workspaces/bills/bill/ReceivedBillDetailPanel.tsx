import { joinWithDots } from '#base/text.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { ReceivedBillDetail, ReceivedBillRow } from '#core/api/billRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { CheckIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatRowsForClipboard } from '#workspaces/shared/analytics/record/exports.ts'
import { RecordPanel } from '#workspaces/shared/analytics/record/RecordPanel.tsx'
import { useRecordDetail } from '#workspaces/shared/analytics/record/useRecordDetail.ts'
import { type BillsTexts, useBillsTexts } from '../billsTexts.ts'
import { DueBadge } from '../DueBadge.tsx'
import { BankPayment, ExtraFields, LineItems } from './billBoxes.tsx'

const COPIED_MS = 1800

type Props = {
  row: ReceivedBillRow
  sociedad?: string
  puedeEditarMarca: boolean
  /** Called when the user clicks the button. `wasPaid` is whether the button showed the bill as paid. */
  onTogglePaid: (wasPaid: boolean) => void
  toggling: boolean
  markError?: string
}

function formatIssuerAndPeriod(bill: ReceivedBillDetail, t: BillsTexts) {
  const { emisor_cuit: taxId, cliente: account, domicilio, periodo_desde: from, periodo_hasta: to } = bill
  return joinWithDots(
    taxId && `CUIT ${taxId}`,
    account && t('bill.account', { account }),
    domicilio,
    from && to && `${formatDate(from)} – ${formatDate(to)}`,
  )
}

const formatBillForClipboard = (bill: ReceivedBillDetail) =>
  formatRowsForClipboard([[bill.plataforma_nombre, bill.numero, bill.fecha, bill.vencimiento, bill.moneda, bill.total]])

function TogglePaidButton({
  paid,
  toggling,
  onTogglePaid,
}: Pick<Props, 'toggling' | 'onTogglePaid'> & { paid: boolean }) {
  const t = useBillsTexts()
  return (
    <ActionButton
      type="button"
      variant={paid ? 'outline' : 'default'}
      // Do not use `disabled`, because the button would lose keyboard focus.
      aria-disabled={toggling}
      onClick={() => !toggling && onTogglePaid(paid)}
      className={paid ? undefined : 'bg-ok text-surface not-disabled:hover:bg-ok/90'}
    >
      <CheckIcon />
      {t(paid ? 'bill.unmark' : 'bill.mark')}
    </ActionButton>
  )
}

export function ReceivedBillDetailPanel({ row, sociedad = '', puedeEditarMarca, markError, ...mark }: Props) {
  const t = useBillsTexts()
  const { platform, ext_id } = row
  const query = useRecordDetail(['invoice-detail', platform, ext_id, sociedad], (signal) =>
    apiClient.invoiceDetail({ platform, ext_id, sociedad }, signal),
  )
  return (
    <>
      <ActionLine error={markError} className="@lg:mx-4.5 mx-3 mb-2" />
      <RecordPanel
        query={query}
        failed={t('bill.failed')}
        title={(bill) => (
          <>
            {joinWithDots(bill.plataforma_nombre, bill.tipo ? `${bill.tipo} ${bill.numero}` : bill.numero)}
            <DueBadge state={bill.estado} days={row.dias_para_vencer} />
            <p className="wrap-anywhere basis-full font-normal text-muted text-note tabular-nums empty:hidden">
              {formatIssuerAndPeriod(bill, t)}
            </p>
          </>
        )}
        copy={formatBillForClipboard}
        copiedMs={COPIED_MS}
        actions={({ pagada }) => puedeEditarMarca && <TogglePaidButton paid={pagada} {...mark} />}
      >
        {(bill) => (
          <div className="grid @3xl:grid-cols-2 grid-cols-1 items-start gap-3">
            <LineItems bill={bill} />
            <div className="grid grid-cols-1 gap-3">
              <BankPayment bill={bill} />
              <ExtraFields bill={bill} />
            </div>
          </div>
        )}
      </RecordPanel>
    </>
  )
}
