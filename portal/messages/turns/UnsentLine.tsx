import { memo, use } from 'react'
import { returnFocusToComposer } from '#conversations/composerBus.ts'
import { createErrorPart } from '#conversations/messageParts.ts'
import type { AssistantMessage } from '#conversations/messageTypes.ts'
import { discardUnsent, resendMessage } from '#conversations/sending.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'
import { SenderContext } from './SenderContext.ts'
import { NoticeWithAction } from './TurnNotices.tsx'

type Props = { conversationId: string; questionId: number; line: AssistantMessage; busy: boolean }

const NOT_SENT = createErrorPart('no_llego')

/** Shown instead of an answer under a message that the server does not have. */
export const UnsentLine = memo(function UnsentLine({ conversationId, questionId, line, busy }: Props) {
  const t = useTexts(messageTexts)
  const sender = use(SenderContext)
  const resend = () => void resendMessage(conversationId, questionId, sender())
  function discard() {
    discardUnsent(conversationId, questionId)
    returnFocusToComposer(conversationId)
  }
  const rejection = line.parts.map((part) => (part.kind === 'error' ? part.message : '')).join('')
  return (
    <div className="grid gap-2 pb-1.5 not-last:pb-7">
      <NoticeWithAction notice={NOT_SENT} action={resend} disabled={busy}>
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
      <ActionLine error={rejection} className="justify-self-start" />
    </div>
  )
})
