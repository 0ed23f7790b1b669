import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { joinFacts } from '#base/text.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { formatDate } from '#locale/formatDates.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { RecordTable, TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { clientPortalApi } from '../clientPortalApi.ts'
import { SUBMISSION_KIND_LABELS, submissionLabel } from '../labels.ts'
import type { PortalSubmission } from '../records.ts'
import { SubmissionPill } from '../SubmissionPill.tsx'
import { submissionsQuery } from './queries.ts'
import { type ListProps, RowWrite } from './RowWrite.tsx'
import { isPending } from './states.ts'

const TITLE = 'Avisos de clientes y proveedores'
const REVIEWS = [
  ['aprobar', 'Aprobar', 'text-ok'],
  ['rechazar', 'Rechazar', 'text-bad'],
] as const

const referenceOf = ({ referencia, tipoEnvio }: PortalSubmission) => referencia || tipoEnvio
/**
 * Returns the kind of submission and the payment method, so that the reviewer knows what to look for. The kind is left
 * out if it is already shown instead of a missing reference.
 */
const detailOf = ({ referencia, tipoEnvio, medio }: PortalSubmission) =>
  joinFacts(referencia && SUBMISSION_KIND_LABELS[tipoEnvio], medio)
const amountOf = ({ montoCentavos, moneda }: PortalSubmission) => centsToMoney(montoCentavos, moneda)

/** Wraps text that an external person has typed, so that a long text does not push the buttons out of view. */
const wrapText = (text: ReactNode) => <div className="wrap-anywhere whitespace-normal">{text}</div>

/**
 * Returns the message after a review. The server may or may not record the payment when a submission is approved. If it
 * does not, the customer would get another reminder, so the user is asked to check.
 */
function reviewMessage({ contraparteNombre, estado, tipoEnvio }: PortalSubmission) {
  const said = `Aviso de ${contraparteNombre} marcado como ${submissionLabel(estado).toLowerCase()}.`
  return estado === 'aprobado' && tipoEnvio !== 'comprobante'
    ? `${said} Fijate si ya está en su cuenta corriente. Si no está, registralo ahí.`
    : said
}

export function SubmissionsTab({ writes, editable }: ListProps) {
  const review = (sent: PortalSubmission) =>
    editable &&
    isPending(sent) &&
    REVIEWS.map(([action, label, tone]) => (
      <RowWrite
        key={action}
        writes={writes}
        about={`el aviso de ${sent.contraparteNombre} por ${amountOf(sent)}`}
        tone={tone}
        write={() => clientPortalApi.revisarEnvio(sent, action)}
        notice={reviewMessage}
      >
        {label}
      </RowWrite>
    ))

  const columns: Columns<PortalSubmission> = [
    { key: 'date', header: 'Fecha', tabular: true, render: ({ fecha }) => formatDate(fecha) },
    { key: 'party', header: 'Contraparte', render: (sent) => wrapText(sent.contraparteNombre) },
    {
      key: 'reference',
      header: 'Referencia',
      render: (sent) => wrapText(<TwoLineCell secondLine={detailOf(sent)}>{referenceOf(sent)}</TwoLineCell>),
    },
    { key: 'amount', header: 'Importe', align: 'right', render: amountOf },
    { key: 'state', header: 'Estado', render: ({ estado }) => <SubmissionPill state={estado} /> },
    { key: 'review', header: 'Revisión', align: 'right', controls: true, render: review },
  ]
  const narrowColumns: Columns<PortalSubmission> = [
    {
      key: 'party',
      header: 'Contraparte',
      render: (sent) =>
        wrapText(
          <TwoLineCell secondLine={joinFacts(formatDate(sent.fecha), referenceOf(sent), detailOf(sent))}>
            {sent.contraparteNombre}
          </TwoLineCell>,
        ),
    },
    {
      key: 'amount',
      header: 'Importe',
      align: 'right',
      render: (sent) => (
        <TwoLineCell secondLine={review(sent) || <SubmissionPill state={sent.estado} />}>{amountOf(sent)}</TwoLineCell>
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
