/*
 * Offers to resend or discard a message that did not get through. The reason comes from the error
 * part of `line`, and both actions find the message by its conversation and `questionId`.
 */
import { memo, use } from 'react'
import { returnFocusToComposer } from '#conversations/composerBus.ts'
import type { AssistantMessage } from '#conversations/messageTypes.ts'
import { discardUnsentMessage, resendMessage } from '#conversations/sending.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'
import { ResendOriginContext } from './ResendOriginContext.ts'
import { NoticeWithAction } from './TurnNotices.tsx'

type Props = { conversationId: string; questionId: number; line: AssistantMessage; busy: boolean }

/** Shown below a message that the server has not received, in place of an answer. */
export const UnsentLine = memo(function UnsentLine({ conversationId, questionId, line, busy }: Props) {
  const t = useTexts(messageTexts)
  // The context holds a function, not a value. It is called on the click, so the message refers to
  // the screen at that moment and not at render time.
  const getResendOrigin = use(ResendOriginContext)
  const resend = () => void resendMessage(conversationId, questionId, getResendOrigin())
  function discard() {
    discardUnsentMessage(conversationId, questionId)
    // The focused button belongs to the discarded message, so the focus is moved to the composer.
    returnFocusToComposer(conversationId)
  }
  const notice = line.parts.find((part) => part.kind === 'error')
  // Without an error part there is nothing to show, and so no buttons either.
  if (!notice) return null
  return (
    <div className="pb-1.5 not-last:pb-7">
      <NoticeWithAction notice={notice} action={resend} disabled={busy}>
        <ActionButton
          type="button"
          variant="ghost"
          className="-ml-1.5 rounded-full text-muted"
          onClick={discard}
          disabled={busy}
        >
          {t('msg.discard')}
        </ActionButton>
      </NoticeWithAction>
    </div>
  )
})
