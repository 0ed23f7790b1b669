import { type ComponentProps, type FocusEvent, type MouseEvent, useEffect, useState } from 'react'
import { Button } from '#core/ui/Button.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import type { Language } from '#locale/language.ts'
import { approvalTexts } from '#locale/texts/agentWork.ts'
import { textsIn } from '#locale/translate.ts'
import { CardNote } from '../cards/parts/CardNote.tsx'
import { CardRows } from '../cards/parts/CardRows.tsx'
import { ScrollBox } from '../cards/parts/CardTable.tsx'
import { FoldButton } from '../cards/parts/ExpandableRows.tsx'
import { ignoreMisplacedClick } from './ignoreMisplacedClick.ts'
import type { DecisionChoice, LiveApproval } from './useApproval.ts'
import { useShownDetails } from './useShownDetails.ts'

type Props = Pick<LiveApproval, 'approval' | 'inFlight' | 'hasNewRequests' | 'decide'> & {
  l: Language
  /**
   * The ids of the elements that describe the request to screen readers. The buttons for all similar requests use only
   * the header, since the details describe only one request.
   */
  headerId: string
  detailsId: string
}

function SimilarRequests({ approval, hasNewRequests, l }: Pick<Props, 'approval' | 'hasNewRequests' | 'l'>) {
  const t = textsIn(l, approvalTexts)
  // Open at first. Otherwise, "Confirmar las 2" could also make a payment whose card is out of sight, as on a phone.
  const [open, setOpen] = useState(true)
  useEffect(() => {
    if (hasNewRequests) setOpen(true)
  }, [hasNewRequests])
  return (
    <>
      <FoldButton open={open} onChange={setOpen} className="-my-1 -ml-3 self-start text-left">
        {t('approval.alike', { n: approval.similarCount })}
      </FoldButton>
      {open && (
        <ScrollBox label={t('approval.alike_list')} className="max-h-[30vh] rounded-control bg-soft px-3 py-2.5">
          <CardRows className="whitespace-pre-wrap text-compact tabular-nums leading-5">
            {approval.similarDetails.map((detail, index) => (
              <li key={index}>{detail}</li>
            ))}
          </CardRows>
        </ScrollBox>
      )}
      {hasNewRequests && <Warning role="alert">{t('approval.more_came')}</Warning>}
    </>
  )
}

/**
 * A user who scrolls from the details to the buttons clicks within this time. Later, a question above the composer could say
 * that the buttons are for something else.
 */
const JUST_SEEN_MS = 3000

export function DecisionButtons({ approval, inFlight, hasNewRequests, decide, l, headerId, detailsId }: Props) {
  const t = textsIn(l, approvalTexts)
  const { similarCount, offersAlways } = approval
  const vouchers = approval.vouchers.length
  const all = { n: similarCount + 1 }
  const confirmLabel = vouchers
    ? t(vouchers === 1 ? 'approval.issue_one' : 'approval.issue', { n: vouchers })
    : t(offersAlways ? 'approval.once' : 'approval.confirm')

  // Without details, the header says everything. Both have a box around their text.
  const findDetails = () => (document.getElementById(detailsId) ?? document.getElementById(headerId))?.parentElement
  const { wereShown, show } = useShownDetails(findDetails, JUST_SEEN_MS)

  /**
   * Shows the details to a user who reaches a button with the Tab key. After a long answer, only the buttons could be in
   * sight.
   */
  function handleFocus({ currentTarget, relatedTarget }: FocusEvent) {
    // Without `relatedTarget`, the user has only returned to the window.
    if (!relatedTarget || !currentTarget.matches(':focus-visible')) return
    // If both do not fit on the screen, the button stays in sight, and the first key press shows the details.
    for (const element of [findDetails(), currentTarget]) element?.scrollIntoView({ block: 'nearest' })
  }

  /**
   * Approves only what has been on the screen. Otherwise, the first click or key just shows it. A long answer, or a question
   * above the composer, could leave only the buttons in sight, and say that they are for something else. And one payment of
   * a long list could go to a stranger.
   */
  function handleClick(choice: DecisionChoice, { currentTarget }: MouseEvent) {
    if (choice.startsWith('denegar')) return decide(choice)
    // The list of similar requests is further inside, and matters only if all of them are decided.
    const selector = choice.endsWith('todas') ? 'section' : ':scope > section'
    const boxes = [...(findDetails()?.parentElement?.querySelectorAll<HTMLElement>(selector) ?? [])]
    const isCutOff = boxes.some((box) => box.matches('[data-more-below]'))
    if (!isCutOff && wereShown()) return decide(choice)
    // Also open a list that is scrolled to its end: its beginning may have been out of sight all the time.
    for (const box of boxes) {
      box.style.maxHeight = 'none'
      // So that a screen reader reads the box, and the arrow keys scroll it.
      box.focus({ preventScroll: true })
    }
    // From the list of vouchers, Tab would lead through all their links before it reaches the button again.
    if (vouchers) currentTarget.closest<HTMLElement>('[tabindex="-1"]')?.focus({ preventScroll: true })
    show()
  }

  const renderButton = (choice: DecisionChoice, label: string, buttonProps: ComponentProps<typeof Button>) => (
    <Button
      {...buttonProps}
      aria-describedby={choice.endsWith('todas') ? headerId : `${headerId} ${detailsId}`}
      disabled={inFlight !== undefined}
      ref={ignoreMisplacedClick}
      onFocus={handleFocus}
      onClick={(click) => handleClick(choice, click)}
    >
      {inFlight === choice && choice.startsWith('una_vez') ? t('approval.confirming') : label}
    </Button>
  )

  return (
    <>
      {similarCount > 0 && <SimilarRequests approval={approval} hasNewRequests={hasNewRequests} l={l} />}
      <div className="flex flex-wrap items-center gap-2 @max-sm:*:grow">
        {renderButton('una_vez', confirmLabel, { className: 'font-semibold' })}
        {offersAlways && renderButton('siempre', t('approval.always'), { className: 'px-3 text-compact' })}
        {/* Keep this after the first two. When it disappears, "Permitir siempre" would move to where "Permitir una vez" was,
            and a user who allows one payment after the other would click it. */}
        {similarCount > 0 && renderButton('una_vez todas', t('approval.confirm_all', all), { variant: 'dark' })}
        {/* These two buttons wrap together, so that the last one is never alone on a row. */}
        <div className="flex gap-2 @max-sm:*:grow">
          {similarCount > 0 && renderButton('denegar todas', t('approval.deny_all', all), { variant: 'ghost' })}
          {renderButton('denegar', t(vouchers ? 'approval.do_not_issue' : 'approval.deny'), { variant: 'ghost' })}
        </div>
      </div>
      {offersAlways && <CardNote>{t('approval.always_note')}</CardNote>}
    </>
  )
}
