import { type ComponentProps, useEffect, useState } from 'react'
import { Button } from '#core/ui/Button.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import type { Language } from '#locale/language.ts'
import { approvalTexts } from '#locale/texts/agentWork.ts'
import { textsIn } from '#locale/translate.ts'
import { CardNote } from '../cards/parts/CardNote.tsx'
import { CardRows } from '../cards/parts/CardRows.tsx'
import { ScrollBox } from '../cards/parts/CardTable.tsx'
import { FoldButton } from '../cards/parts/FirstRows.tsx'
import { ignoreMisplacedClick } from './ignoreMisplacedClick.ts'
import type { Choice, FollowedApproval } from './useApproval.ts'

type Props = Pick<FollowedApproval, 'approval' | 'inFlight' | 'hasNewRequests' | 'decide'> & { l: Language }

function AlikeRequests({ approval, hasNewRequests, l }: Pick<Props, 'approval' | 'hasNewRequests' | 'l'>) {
  const t = textsIn(l, approvalTexts)
  const [open, setOpen] = useState(false)
  useEffect(() => {
    if (hasNewRequests) setOpen(true)
  }, [hasNewRequests])
  return (
    <>
      <FoldButton open={open} onChange={setOpen} className="-my-1 -ml-3 self-start text-left">
        {t('approval.alike', { n: approval.alike })}
      </FoldButton>
      {open && (
        <ScrollBox label={t('approval.alike_list')} className="max-h-[30vh] rounded-control bg-soft px-3 py-2.5">
          <CardRows className="whitespace-pre-wrap text-compact tabular-nums leading-5">
            {approval.alikeDetails.map((detail, index) => (
              <li key={index}>{detail}</li>
            ))}
          </CardRows>
        </ScrollBox>
      )}
      {hasNewRequests && <Warning role="alert">{t('approval.more_came')}</Warning>}
    </>
  )
}

export function Decisions({ approval, inFlight, hasNewRequests, decide, l }: Props) {
  const t = textsIn(l, approvalTexts)
  const { alike, offersAlways } = approval
  const vouchers = approval.vouchers.length
  const all = { n: alike + 1 }
  const confirmLabel = vouchers
    ? t(vouchers === 1 ? 'approval.issue_one' : 'approval.issue', { n: vouchers })
    : t(offersAlways ? 'approval.once' : 'approval.confirm')

  const button = (choice: Choice, label: string, look: ComponentProps<typeof Button>) => (
    <Button {...look} disabled={inFlight !== undefined} ref={ignoreMisplacedClick} onClick={() => decide(choice)}>
      {inFlight === choice && choice.startsWith('una_vez') ? t('approval.confirming') : label}
    </Button>
  )

  return (
    <>
      {alike > 0 && <AlikeRequests approval={approval} hasNewRequests={hasNewRequests} l={l} />}
      <div className="flex flex-wrap items-center gap-2 @max-sm:*:grow">
        {alike > 0 && button('una_vez todas', t('approval.confirm_all', all), { variant: 'dark' })}
        {button('una_vez', confirmLabel, { className: 'font-semibold' })}
        {offersAlways && button('siempre', t('approval.always'), { className: 'px-3 text-compact' })}
        {/* These wrap together, so that the last button is never alone on a row. */}
        <div className="flex gap-2 @max-sm:*:grow">
          {alike > 0 && button('denegar todas', t('approval.deny_all', all), { variant: 'ghost' })}
          {button('denegar', t(vouchers ? 'approval.do_not_issue' : 'approval.deny'), { variant: 'ghost' })}
        </div>
      </div>
      {offersAlways && <CardNote>{t('approval.always_note')}</CardNote>}
    </>
  )
}
