import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useId, useRef, useState } from 'react'
import { useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { joinWithDots } from '#base/text.ts'
import { asText } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { assertUnchanged } from '#core/api/concurrentChanges.ts'
import type { OutgoingMailDraft } from '#core/api/outgoingMailRecords.ts'
import { createPollingOptions } from '#core/polling.ts'
import { safePortalPath } from '#core/safeUrls.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { EnvelopeIcon, PaperAirplaneIcon, PaperClipIcon } from '#locale/brivokUiIcons.ts'
import type { Language } from '#locale/language.ts'
import { preparedWorkTexts } from '#locale/texts/preparedWork.ts'
import { textsIn } from '#locale/translate.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { nonBlankTexts, recordsOf, trimmedText } from '../cards/parts/cardValues.ts'
import { mailDraftQuery } from '../mailDraftQuery.ts'
import { OUTGOING_MAIL_QUERY_KEY } from '../mailForm.ts'
import type { ToolResult } from '../results/toolResult.ts'
import { ignoreMisplacedClick } from './ignoreMisplacedClick.ts'
import { useShownDetails } from './useShownDetails.ts'

const SENDING_POLL_MS = 3000
const STATES_AFTER_SENDING = ['sending', 'sent', 'provider_draft', 'review'] as const

const formatAddresses = (value: unknown) => trimmedText(value) || nonBlankTexts(value).join(', ')

type Props = { r: ToolResult; l: Language; navigate: (path: string) => void }

/**
 * Shows a mail that the assistant has prepared, with a button to send it. The tool result `r` may be outdated, so it is
 * shown only until the stored draft has loaded.
 */
export function MailDraftCard({ r, l, navigate }: Props) {
  const t = textsIn(l, preparedWorkTexts)
  const [cache, action] = [useQueryClient(), useAction()]
  const headerId = useId()
  const outcome = useRef<HTMLParagraphElement>(null)
  useRestoreFocusAfterBusy(action.busy, outcome)
  const draftPath = safePortalPath(r.abrir)
  const id = new URLSearchParams(asText(r.abrir).replace(/^[^?]*|#.*/g, '')).get('borrador') ?? ''
  const { data: draft, isFetchedAfterMount } = useQuery({
    ...mailDraftQuery(id),
    ...createPollingOptions<OutgoingMailDraft>(SENDING_POLL_MS, ({ state }) => state !== 'sending'),
    enabled: Boolean(id),
  })
  /** The state after sending, as the server reported it. Used only if the stored draft could not be loaded. */
  const [sent, setSent] = useState<Pick<OutgoingMailDraft, 'state' | 'error'>>()
  const mail = draft ?? r
  const latest = draft ?? sent
  const state = STATES_AFTER_SENDING.find((known) => known === latest?.state)

  /** The version that the user has read. Sending another mail refetches this one, and nobody would notice a change. */
  const [readVersion, setReadVersion] = useState<number>()
  if (draft && isFetchedAfterMount && readVersion === undefined) setReadVersion(draft.version)

  async function send() {
    setReadVersion(draft?.version)
    assertUnchanged(draft?.version, readVersion ?? draft?.version)
    const version = Number(mail.version) || 1
    const { state, error } = await apiClient.outgoingMailAct(id, { action: 'send', version, confirmed: true })
    setSent({ state, error })
    cache.setQueryData(mailDraftQuery(id).queryKey, (stored) => stored && { ...stored, state, error })
  }

  const { wereShown, show } = useShownDetails(() => document.getElementById(headerId)?.parentElement)
  /** Sends the mail only if its beginning has been on the screen. Otherwise, the first click or key just shows it. */
  function handleSendClick() {
    if (wereShown()) return void action.run(send, { fallback: t('draft.failed'), refresh: [OUTGOING_MAIL_QUERY_KEY] })
    show()
    const header = document.getElementById(headerId)
    if (!header) return
    // So that a screen reader reads the mail, and the next Enter does not send it.
    header.tabIndex = -1
    header.focus({ preventScroll: true })
  }

  const copies = formatAddresses(mail.cc)
  const recipients = joinWithDots(
    t('draft.to', { addresses: formatAddresses(mail.to) || '—' }),
    copies && t('draft.cc', { addresses: copies }),
  )
  return (
    <CardFrame
      icon={EnvelopeIcon}
      headerId={headerId}
      title={trimmedText(mail.subject) || t('draft.no_subject')}
      description={recipients}
    >
      <p className="whitespace-pre-wrap">{trimmedText(mail.body)}</p>
      <ul className="flex flex-wrap gap-1.5 empty:hidden">
        {recordsOf(mail.attachments).map((file) => (
          <li
            key={asText(file.id) || asText(file.name)}
            className="flex items-center gap-1.5 rounded-compact bg-soft px-2.5 py-1 text-note"
          >
            <PaperClipIcon className="size-3.5 shrink-0 text-muted" />
            {asText(file.name)}
          </li>
        ))}
      </ul>
      {/* After a lost response, the mail may have been sent. If its state says so, hide the error. */}
      <ActionLine error={(!state && action.error) || latest?.error} />
      <div className="flex flex-wrap items-center gap-2">
        <p
          ref={outcome}
          role="status"
          tabIndex={-1}
          className={classNames('grow text-compact outline-none', state === 'sent' ? 'text-ok' : 'text-muted')}
        >
          {/* Name the recipients beside the button, too. The header of a long mail is out of sight. */}
          {state ? t(`draft.state_${state}`) : recipients}
        </p>
        {draftPath && (
          <ActionButton variant="ghost" onClick={() => navigate(draftPath)}>
            {t('draft.open')}
          </ActionButton>
        )}
        {!state && (
          <ActionButton
            variant="dark"
            aria-describedby={headerId}
            disabled={action.busy || !id}
            ref={ignoreMisplacedClick}
            onClick={handleSendClick}
          >
            <PaperAirplaneIcon />
            {t(action.busy ? 'draft.sending' : 'draft.send')}
          </ActionButton>
        )}
      </div>
    </CardFrame>
  )
}
