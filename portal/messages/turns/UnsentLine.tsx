import { memo, use } from 'react'
import { returnFocusToComposer } from '#conversations/composerBus.ts'
import type { AssistantMessage } from '#conversations/messageTypes.ts'
import { discardUnsent, resendMessage } from '#conversations/sending.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'
import { SenderContext } from './SenderContext.ts'
import { NoticeWithAction } from './TurnNotices.tsx'

type Props = { conversationId: string; questionId: number; line: AssistantMessage; busy: boolean }

/** Shown instead of an answer under a message that the server does not have. */
export const UnsentLine = memo(function UnsentLine({ conversationId, questionId, line, busy }: Props) {
  const t = useTexts(messageTexts)
  const sender = use(SenderContext)
  const resend = () => void resendMessage(conversationId, questionId, sender())
  function discard() {
    discardUnsent(conversationId, questionId)
    returnFocusToComposer(conversationId)
  }
  const notice = line.parts.find((part) => part.kind === 'error')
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
