import type { CardProps } from '../cards/parseCard.ts'
import { ApprovalView } from './ApprovalView.tsx'
import { useApproval } from './useApproval.ts'

export function ApprovalCard({ card, l }: CardProps) {
  const liveApproval = useApproval(card.datos)
  return liveApproval.approval.title ? <ApprovalView {...liveApproval} l={l} /> : null
}
