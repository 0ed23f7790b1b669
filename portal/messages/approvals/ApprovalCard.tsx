import type { CardProps } from '../cards/parseCard.ts'
import { ApprovalView } from './ApprovalView.tsx'
import { useApproval } from './useApproval.ts'

export function ApprovalCard({ card, l }: CardProps) {
  const followed = useApproval(card.datos)
  return followed.approval.title ? <ApprovalView {...followed} l={l} /> : null
}
