/*
 * Draws the row below a finished answer: actions on its text, then its time, duration and token
 * usage. The actions depend on there being a final text, while the facts on the right each appear
 * when their own data exists. Without a text, usage or time, there is no row at all.
 */
import { useQuery } from '@tanstack/react-query'
import type { AssistantMessage } from '#conversations/messageTypes.ts'
import { infoQuery } from '#core/session.ts'
import { ArrowPathIcon } from '#locale/brivokUiIcons.ts'
import { formatDuration } from '#locale/formatDates.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'
import { FeedbackButtons } from '../feedback/FeedbackButtons.tsx'
import { ListenButton } from '../voice/ListenButton.tsx'
import { finalAnswerText } from './answerFacts.ts'
import { CopyMessageButton, TurnActionButton, TurnActionRow, TurnTime } from './TurnActions.tsx'
import { UsagePill } from './UsagePill.tsx'

/**
 * The Markdown module is loaded only when this is called, which `CopyMessageButton` does on a
 * click.
 */
const renderAnswerHtml = async (text: string) => (await import('../markdown/Markdown.tsx')).renderPlainHtml(text)

type Props = {
  msg: AssistantMessage
  conversationId: string
  /**
   * Keeps the row visible without hovering.
   */
  last: boolean
  busy: boolean
  /** The number of user messages after this answer. Undefined if there is no question before it. */
  fromEnd?: number
  /** Undefined if the answer cannot be replaced. */
  onRegenerate?: () => void
}

export function AnswerFooter({ msg, conversationId, last, busy, fromEnd, onRegenerate }: Props) {
  const t = useTexts(commonTexts, messageTexts)
  // Undefined until the query has data; the pill then shows its normal label.
  const testMode = useQuery(infoQuery).data?.testMode
  const text = finalAnswerText(msg.parts)
  // `ms` is in milliseconds and is passed on in seconds, so 2150 becomes 2.15. The type check lets
  // 0 through, which a truthiness check would drop.
  const duration = typeof msg.ms === 'number' && formatDuration(msg.ms / 1000)
  // A duration alone does not keep the row. This return must stay below the hooks, and without a
  // `footer` element the article in `AssistantMessage` gets its larger bottom padding.
  if (!text && !msg.usage?.length && !msg.at) return null
  return (
    <TurnActionRow pinned={last} className="-mt-2 -ml-1.5">
      {text && (
        <>
          <CopyMessageButton text={text} toHtml={renderAnswerHtml} />
          <ListenButton text={text} l={t.language} />
          {onRegenerate && (
            <TurnActionButton label={t('c.regenerar')} disabled={busy} onClick={onRegenerate}>
              <ArrowPathIcon />
            </TurnActionButton>
          )}
          {fromEnd !== undefined && <FeedbackButtons cid={conversationId} fromEnd={fromEnd} />}
        </>
      )}
      <span className="ml-1.5 flex items-center gap-1.5">
        <TurnTime at={msg.at} />
        {duration && Boolean(msg.at) && <span aria-hidden="true">·</span>}
        {duration && (
          <span title={t('msg.took', { d: duration })} className="figures">
            {duration}
          </span>
        )}
        <UsagePill msg={msg} test={testMode} />
      </span>
    </TurnActionRow>
  )
}
