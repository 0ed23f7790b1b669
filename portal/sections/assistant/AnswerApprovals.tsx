import type { MessagePart } from '#conversations/messageTypes.ts'
import { useLanguage } from '#locale/language.ts'
import { CardView } from '#messages/cards/CardView.tsx'
import { chooseView } from '#messages/results/chooseView.ts'
import { DesignApprovalResult } from '#messages/results/DocumentResults.tsx'
import { allResultsOf, commandAndResultOf, idAsText, successfulSteps } from '#messages/results/toolResult.ts'

/** Returns the approvals that an answer requests, without duplicates. */
export function findRequestedApprovals(parts: MessagePart[]) {
  const requested = successfulSteps(parts).flatMap((step) =>
    chooseView(step, false) === 'designApproval'
      ? [commandAndResultOf(step).r]
      : allResultsOf(step).filter(({ card }) => card === 'aprobacion'),
  )
  return [...new Map(requested.map((result) => [idAsText(result.aprobacion) ?? 'design', result] as const))]
}

export function AnswerApprovals({
  approvals,
  cid,
}: {
  approvals: ReturnType<typeof findRequestedApprovals>
  cid: string
}) {
  const language = useLanguage()
  return approvals.map(([id, result]) =>
    result.soloAprobacion ? (
      <DesignApprovalResult key={id} r={result} />
    ) : (
      <CardView key={id} card={{ id: 'aprobacion', datos: result }} l={language} cid={cid} />
    ),
  )
}
