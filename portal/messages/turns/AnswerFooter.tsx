import type { AssistantMessage } from '#chat/runtime/messageTypes.ts'
import { ArrowPathIcon } from '#locale/brivokUiIcons.ts'
import { formatDuration } from '#locale/formatDates.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'
import { finalAnswerText } from './answerFacts.ts'
import { CopyMessageButton, TurnActionButton, TurnActionRow, TurnTime } from './TurnActions.tsx'

type Props = {
  msg: AssistantMessage
  conversationId: string
  last: boolean
  busy: boolean
  /** How many user messages follow; absent for an answer that no request precedes. */
  fromEnd?: number
  onRegenerate: () => void
}

export function AnswerFooter({ msg, last, busy, onRegenerate }: Props) {
  const t = useTexts(commonTexts, messageTexts)
  const text = finalAnswerText(msg.parts)
  const duration = typeof msg.ms === 'number' && formatDuration(msg.ms / 1000)
  if (!text && !msg.usage?.length && !msg.at) return null
  return (
    <TurnActionRow pinned={last} className="-mt-2 -ml-1.5">
      {text && (
        <>
          <CopyMessageButton text={text} />
          {last && (
            <TurnActionButton label={t('c.regenerar')} disabled={busy} onClick={onRegenerate}>
              <ArrowPathIcon />
            </TurnActionButton>
          )}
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
      </span>
    </TurnActionRow>
  )
}
