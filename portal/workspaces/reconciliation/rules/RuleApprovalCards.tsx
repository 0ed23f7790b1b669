import type { ReactNode } from 'react'
import type { RuleApproval } from '#core/api/bankAccountingRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'
import { Disclosure } from '#widgets/Disclosure.tsx'
import type { RunWorkspaceProps } from '../run/useWorkspace.ts'
import { type Texts, useReconciliationTexts } from '../useReconciliationTexts.ts'
import { decisionToConfirmBatch, useRuleDecisions } from './useRuleDecisions.ts'

type State = Partial<RuleApproval>

function approvalHeading({ habilitada, pendiente }: State, t: Texts) {
  if (habilitada) return { tint: 'bg-ok-soft', title: t.pair('Reglas aprobadas', 'Approved rules') }
  if (pendiente) return { tint: 'bg-warn-soft', title: t.pair('Pendientes de aprobación', 'Awaiting approval') }
  return { tint: 'bg-soft', title: t.pair('Reglas para revisar', 'Rules to review') }
}

function approvalAdvice({ puede_aprobar, habilitada, pendiente }: State, t: Texts) {
  if (puede_aprobar) {
    return t.pair(
      'Al aprobar, usaremos todas estas reglas en próximos archivos. Los movimientos actuales se confirman después.',
      'Approval enables all these rules for future files. Current transactions are confirmed separately.',
    )
  }
  if (habilitada)
    return t.pair('Ya podemos usar estas reglas en próximos archivos.', 'These rules can now be used for future files.')
  if (pendiente)
    return t.pair('Un administrador debe aprobar estas reglas.', 'An administrator must approve these rules.')
  return t.pair('Primero necesitamos validar esta comparación.', 'This comparison needs to be validated first.')
}

export const CollapsedText = ({ summary, text }: { summary: string; text?: string | null }) =>
  text && (
    <Disclosure summary={summary}>
      <p className="wrap-anywhere whitespace-pre-line pl-4.5 text-ink text-note">{text}</p>
    </Disclosure>
  )

function ApprovalNotice(props: { tint: string; title: string; action: ReactNode; children: ReactNode }) {
  return (
    <div className={`flex flex-wrap items-center gap-x-4 gap-y-2 rounded-card px-4 py-3 ${props.tint}`}>
      <div className="min-w-0 flex-1 basis-64 text-note">
        <h4 className="font-semibold text-card">{props.title}</h4>
        {props.children}
      </div>
      {props.action}
    </div>
  )
}

/** Shows whether the rules are approved, and offers to confirm all matches of approved rules at once. */
export function RuleApprovalCards({ workspace }: RunWorkspaceProps) {
  const t = useReconciliationTexts()
  const { approve, confirmBatch } = useRuleDecisions(workspace)
  const state: State = workspace.data.automatica ?? {}
  const batch = decisionToConfirmBatch(workspace.data.automatica)
  const button = (label: string, onClick: () => void) => (
    <ActionButton type="button" variant="dark" disabled={workspace.locked} onClick={onClick}>
      {label}
    </ActionButton>
  )
  return (
    <>
      <ApprovalNotice
        {...approvalHeading(state, t)}
        action={state.puede_aprobar && button(t.pair('Aprobar estas reglas', 'Approve these rules'), approve)}
      >
        <p>{approvalAdvice(state, t)}</p>
        <CollapsedText summary={t.pair('Más sobre este estado', 'More about this status')} text={state.motivo} />
      </ApprovalNotice>
      {state.habilitada && batch && (
        <ApprovalNotice
          tint="bg-accent-soft"
          title={t.pair('Confirmar por lote', 'Confirm in a batch')}
          action={button(t.pair('Confirmar lote', 'Confirm batch'), confirmBatch)}
        >
          {t.pair(
            '{n} {n|coincidencia cumple|coincidencias cumplen} las reglas aprobadas y {n|cierra|cierran} exacto. Incluye todas las páginas.',
            '{n} {n|match meets|matches meet} approved rules and {n|balances|balance} exactly, across all pages.',
            { n: formatNumber(batch.cantidad) },
          )}
        </ApprovalNotice>
      )}
    </>
  )
}
