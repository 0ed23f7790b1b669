import { useId, useRef } from 'react'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { DocumentTextIcon, ShieldCheckIcon } from '#locale/brivokUiIcons.ts'
import type { Language } from '#locale/language.ts'
import { approvalTexts } from '#locale/texts/agentWork.ts'
import { textsIn } from '#locale/translate.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { CardNote } from '../cards/parts/CardNote.tsx'
import { ScrollBox } from '../cards/parts/CardTable.tsx'
import { DecisionButtons } from './DecisionButtons.tsx'
import { OutcomeLine } from './OutcomeLine.tsx'
import type { LiveApproval } from './useApproval.ts'
import { VouchersToIssue } from './VouchersToIssue.tsx'

export function ApprovalView({ l, loading, error, decide, ...shown }: LiveApproval & { l: Language }) {
  const t = textsIn(l, approvalTexts)
  const { approval } = shown
  const { state, detail, vouchers } = approval
  const [pending, issuesVouchers] = [state === 'pendiente', vouchers.length > 0]
  const [headerId, detailsId] = [useId(), useId()]
  const footer = useRef<HTMLDivElement>(null)

  const heading = issuesVouchers
    ? {
        icon: DocumentTextIcon,
        title: t(pending ? 'approval.review' : 'approval.issue_request'),
        description: t('approval.vouchers', { n: vouchers.length }),
      }
    : { icon: ShieldCheckIcon, title: approval.title, description: pending && t('approval.needed') }

  function renderPendingPart() {
    if (loading) return <div className="h-9 w-56 max-w-full animate-pulse rounded-control bg-soft" />
    if (!approval.mayDecide) return <CardNote>{t('approval.not_yours')}</CardNote>
    return (
      <DecisionButtons
        {...shown}
        l={l}
        headerId={headerId}
        detailsId={detailsId}
        decide={(choice) => {
          // The clicked button is about to disappear. Move the focus to the footer, so that the focus is not lost.
          footer.current?.focus({ preventScroll: true })
          decide(choice)
        }}
      />
    )
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: the group contains no form fields
    <div role="group" aria-label={t('approval.group')}>
      <CardFrame {...heading} headerId={headerId} tone={pending ? 'warn' : state === 'ejecutada' ? 'ok' : 'accent'}>
        {issuesVouchers && <VouchersToIssue approval={approval} listId={detailsId} l={l} />}
        {!issuesVouchers && detail && (
          <ScrollBox label={t('approval.details')} className="max-h-[45vh] rounded-control bg-soft px-3 py-2.5">
            <p id={detailsId} className="whitespace-pre-wrap tabular-nums leading-6">
              {detail}
            </p>
          </ScrollBox>
        )}
        <div ref={footer} tabIndex={-1} className="flex flex-col gap-3 outline-none">
          {pending && renderPendingPart()}
          <OutcomeLine state={state} issuesVouchers={issuesVouchers} l={l} />
          <ActionLine error={error} scrollIntoView />
        </div>
      </CardFrame>
    </div>
  )
}
