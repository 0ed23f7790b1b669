import type { MessagePart } from '#conversations/messageTypes.ts'
import { useLanguage } from '#locale/language.ts'
import { CardView } from '#messages/cards/CardView.tsx'
import { chooseView } from '#messages/results/chooseView.ts'
import { DesignApprovalResult } from '#messages/results/DocumentResults.tsx'
import { allResultsOf, commandAndResultOf, idText, successfulSteps } from '#messages/results/toolResult.ts'

/** Returns the approvals that an answer requests, without duplicates. */
export function requestedApprovals(parts: MessagePart[]) {
  const requested = successfulSteps(parts).flatMap((step) =>
    chooseView(step, false) === 'designApproval'
      ? [commandAndResultOf(step).r]
      : allResultsOf(step).filter(({ card }) => card === 'aprobacion'),
  )
  return [...new Map(requested.map((result) => [idText(result.aprobacion) ?? 'design', result] as const))]
}

export function AnswerApprovals({ approvals, cid }: { approvals: ReturnType<typeof requestedApprovals>; cid: string }) {
  const language = useLanguage()
  return approvals.map(([id, result]) =>
    result.soloAprobacion ? (
      <DesignApprovalResult key={id} r={result} />
    ) : (
      <CardView key={id} card={{ id: 'aprobacion', datos: result }} l={language} cid={cid} />
    ),
  )
}
