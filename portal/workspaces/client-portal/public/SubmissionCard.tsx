import { formatDate } from '#locale/formatDates.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { PlainList, PlainListItem } from '../../shared/page/PlainList.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { ClientPortalView, RecentSubmission } from '../records.ts'
import { SubmissionPill } from '../SubmissionPill.tsx'
import { SubmissionForm } from './SubmissionForm.tsx'

function RecentSubmissionLine({ submission }: { submission: RecentSubmission }) {
  const outcome = (
    <>
      <span className="figures whitespace-nowrap font-semibold">
        {centsToMoney(submission.montoCentavos, submission.moneda)}
      </span>
      <SubmissionPill state={submission.estado} />
    </>
  )
  return (
    <PlainListItem end={outcome}>
      {submission.referencia || submission.tipoEnvio}
      <span className="font-medium text-muted text-note">{formatDate(submission.fecha)}</span>
    </PlainListItem>
  )
}

export function SubmissionCard({ token, view }: { token: string; view: ClientPortalView }) {
  const { tipo, enviosRecientes: recent } = view
  return (
    <TitledCard
      title={tipo === 'cliente' ? 'Informar un pago o retención' : 'Informar factura o comprobante'}
      description="Cargá los datos de tu transferencia, comprobante o certificado para que el equipo lo registre."
      // In print, hide the form and show only the recent submissions.
      className={recent.length ? 'print:[&>:first-child]:hidden' : 'print:hidden'}
    >
      <SubmissionForm token={token} tipo={tipo} />
      {recent.length > 0 && (
        <div className="border-t print:border-t-0">
          <h3 className="px-4.5 pt-3.5 text-caption text-muted">Tus últimos avisos</h3>
          <PlainList>
            {recent.map((submission) => (
              <RecentSubmissionLine key={submission.id} submission={submission} />
            ))}
          </PlainList>
        </div>
      )}
    </TitledCard>
  )
}
