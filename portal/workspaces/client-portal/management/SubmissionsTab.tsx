import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { joinWithDots } from '#base/text.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { formatDate } from '#locale/formatDates.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { RecordTable, TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { clientPortalApi } from '../clientPortalApi.ts'
import { SUBMISSION_KIND_LABELS, submissionStateLabel } from '../labels.ts'
import type { PortalSubmission } from '../records.ts'
import { SubmissionPill } from '../SubmissionPill.tsx'
import { submissionsQuery } from './queries.ts'
import { type ListProps, RowWriteButton } from './RowWriteButton.tsx'
import { isSubmissionPending } from './states.ts'

const TITLE = 'Avisos de clientes y proveedores'
const REVIEW_ACTIONS = [
  ['aprobar', 'Aprobar', 'text-ok'],
  ['rechazar', 'Rechazar', 'text-bad'],
] as const

/**
 * Labels what an external person has typed. Otherwise "Transferencia · Acreditada en el banco" would look like a result
 * of our own check.
 */
const labelTypedText = (typed: string) => typed && `Informó: ${typed}`
/**
 * Returns the kind of submission and the payment method, so that the reviewer knows what to look for. Without a
 * reference, the kind is left out, because the line above already shows it.
 */
const formatKindAndMethod = ({ referencia, tipoEnvio, medio }: PortalSubmission) =>
  joinWithDots(referencia && SUBMISSION_KIND_LABELS[tipoEnvio], labelTypedText(medio))
const formatAmount = ({ montoCentavos, moneda }: PortalSubmission) => centsToMoney(montoCentavos, moneda)

/** Wraps text that an external person has typed, so that a long text does not push the buttons out of view. */
const renderWrappedText = (text: ReactNode) => <div className="wrap-anywhere whitespace-normal">{text}</div>

/**
 * Returns the message after a review. The server might not record an approved payment in the customer's account. The
 * customer would then get another reminder, so the message asks the user to check.
 */
function reviewMessage({ contraparteNombre, estado, tipoEnvio }: PortalSubmission) {
  const message = `Aviso de ${contraparteNombre} marcado como ${submissionStateLabel(estado).toLowerCase()}.`
  return estado === 'aprobado' && tipoEnvio !== 'comprobante'
    ? `${message} Fijate si el importe ya figura en su cuenta corriente. Si no figura, comprobá que lo recibiste y registralo ahí.`
    : message
}

export function SubmissionsTab({ writes, editable }: ListProps) {
  const renderReviewButtons = (submission: PortalSubmission) =>
    editable &&
    isSubmissionPending(submission) &&
    REVIEW_ACTIONS.map(([action, label, tone]) => (
      <RowWriteButton
        key={action}
        writes={writes}
        recordName={`el aviso de ${submission.contraparteNombre} por ${formatAmount(submission)}`}
        tone={tone}
        write={() => clientPortalApi.revisarEnvio(submission, action)}
        notice={reviewMessage}
      >
        {label}
      </RowWriteButton>
    ))

  const columns: Columns<PortalSubmission> = [
    { key: 'date', header: 'Fecha', tabular: true, render: ({ fecha }) => formatDate(fecha) },
    { key: 'party', header: 'Contraparte', render: (submission) => renderWrappedText(submission.contraparteNombre) },
    {
      key: 'reference',
      header: 'Referencia',
      render: (submission) =>
        renderWrappedText(
          <TwoLineCell secondLine={formatKindAndMethod(submission)}>
            {submission.referencia || submission.tipoEnvio}
          </TwoLineCell>,
        ),
    },
    { key: 'amount', header: 'Importe', align: 'right', render: formatAmount },
    { key: 'state', header: 'Estado', render: ({ estado }) => <SubmissionPill state={estado} /> },
    { key: 'review', header: 'Revisión', align: 'right', controls: true, render: renderReviewButtons },
  ]
  const narrowColumns: Columns<PortalSubmission> = [
    {
      key: 'party',
      header: 'Contraparte',
      render: (submission) =>
        renderWrappedText(
          <TwoLineCell
            secondLine={joinWithDots(
              formatDate(submission.fecha),
              SUBMISSION_KIND_LABELS[submission.tipoEnvio],
              labelTypedText(joinWithDots(submission.referencia, submission.medio)),
            )}
          >
            {submission.contraparteNombre}
          </TwoLineCell>,
        ),
    },
    {
      key: 'amount',
      header: 'Importe',
      align: 'right',
      render: (submission) => (
        <TwoLineCell secondLine={renderReviewButtons(submission) || <SubmissionPill state={submission.estado} />}>
          {formatAmount(submission)}
        </TwoLineCell>
      ),
    },
  ]

  return (
    <TitledCard title={TITLE}>
      <ScreenState query={useQuery(submissionsQuery)} empty="No hay avisos enviados desde portales externos.">
        {(rows) => (
          <RecordTable label={TITLE} rows={rows} columns={columns} narrowColumns={narrowColumns} narrowUnder={1280} />
        )}
      </ScreenState>
    </TitledCard>
  )
}
