import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { errorMessage } from '#core/api/errors.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Card } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import type { Language } from '#locale/language.ts'
import { approvalTexts } from '#locale/texts/agentWork.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { messageTexts } from '#locale/texts/messages.ts'
import { preparedWorkTexts } from '#locale/texts/preparedWork.ts'
import { textsIn } from '#locale/translate.ts'
import { ToolResultBoundary } from '../ToolResultBoundary.tsx'
import { ignoreMisplacedClick } from './ignoreMisplacedClick.ts'
import { useShownDetails } from './useShownDetails.ts'

const PdfPreview = lazyComponent(() => import('#kit/pdf/PdfPreview.tsx'), 'PdfPreview')

type Props = {
  id: string
  revision: number
  l: Language
  /** Whether to show the design here, because no preview is above. */
  withPreview?: boolean
}

/** Asks the user to approve an invoice design, in exactly the revision that the preview shows. */
export function InvoiceDesignApproval({ id, revision, l, withPreview }: Props) {
  const t = textsIn(l, preparedWorkTexts, approvalTexts, commonTexts, messageTexts)
  const setup = useQuery({ queryKey: ['invoicing', 'setup'], queryFn: invoicingApi.setup, staleTime: 0 })
  const action = useAction()
  const [approvedHere, setApprovedHere] = useState(false)
  const card = useRef<HTMLDivElement>(null)
  const outcome = useRef<HTMLParagraphElement>(null)
  useRestoreFocusAfterBusy(action.busy, outcome)
  const design = setup.data?.designs?.find((candidate) => candidate.id === id)

  function currentStatus() {
    if (design && String(design.revision) !== String(revision)) return 'changed'
    if (approvedHere || design?.approved) return 'approved'
    // The cached setup may not contain a new design yet. Wait for the response before reporting the design as missing.
    if (setup.isFetching && !design) return 'checking'
    if (setup.error) return 'unread'
    if (!design) return 'gone'
    return setup.data?.canApproveDesign ? 'offered' : 'not_allowed'
  }
  const status = currentStatus()

  // The preview may be in the card above. If it has failed, there is only this card to see.
  const { wereShown, show } = useShownDetails(
    () => card.current?.parentElement?.querySelector('canvas') ?? card.current,
  )
  /**
   * Approves the design only if the top of its page has been on the screen. Otherwise, the first click or key just shows
   * it. The chat scrolls past the top, which could ask customers to pay a stranger.
   */
  function approve() {
    if (!wereShown()) return show()
    void action.run(() => invoicingApi.approveDesign(id, revision).then(() => setApprovedHere(true)), {
      fallback: t('format.failed'),
      refresh: ['invoicing'],
    })
  }

  return (
    <Card ref={card} className="flex flex-wrap items-center gap-x-4 gap-y-2 px-4 py-3">
      {withPreview && (approvedHere || status === 'offered') && (
        <ToolResultBoundary loading={t('msg.preview_loading')}>
          <PdfPreview
            src={invoicingApi.designPreview(id)}
            title={t('msg.invoice_preview')}
            className="mb-1 basis-full overflow-hidden rounded-control"
            fullHeight
          />
        </ToolResultBoundary>
      )}
      <p
        ref={outcome}
        role="status"
        tabIndex={-1}
        className={classNames('grow basis-56 text-compact outline-none', status === 'approved' && 'text-ok')}
      >
        {status === 'unread' ? errorMessage(setup.error) : t(`format.${status}`)}
      </p>
      {status === 'offered' && (
        <ActionButton
          variant="dark"
          disabled={action.busy}
          aria-busy={action.busy}
          ref={ignoreMisplacedClick}
          onClick={approve}
        >
          {t(action.busy ? 'approval.confirming' : 'format.use')}
        </ActionButton>
      )}
      {status === 'unread' && <ActionButton onClick={() => setup.refetch()}>{t('c.volver_intentar')}</ActionButton>}
      {status !== 'approved' && <ActionLine error={action.error} className="basis-full" />}
    </Card>
  )
}
