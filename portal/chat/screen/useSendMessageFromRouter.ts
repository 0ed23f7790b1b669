import { useEffect, useEffectEvent, useRef } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { asRecord, asText } from '#base/values.ts'
import { returnMessageToComposer } from '#conversations/composerBus.ts'
import { errorMessage } from '#core/api/errors.ts'
import { attachmentsFromSelection, FileTooBig } from '#core/chat/attachments.ts'
import { sectionChatContext } from '#core/chat/sectionContext.ts'
import { composerTexts } from '#locale/texts/composer.ts'
import { useTexts } from '#locale/translate.ts'
import type { FirstMessage } from './useStartConversation.ts'

type ConversationStart = { start: (message: FirstMessage) => Promise<unknown>; starting: boolean }

/**
 * Sends, once, the message that another screen has passed in the router's state. If the user opens the new chat again
 * while its first message is still being sent, only calls `onNewChat`.
 */
export function useSendMessageFromRouter({ start, starting }: ConversationStart, onNewChat: () => void) {
  const t = useTexts(composerTexts)
  const { key, pathname, search, state } = useLocation()
  const navigate = useNavigate()
  /** Whether the next navigation comes from this hook, which only removes the message from the router's state. */
  const isOwnNavigation = useRef(false)

  const sendRequest = useEffectEvent(async () => {
    const isOwn = isOwnNavigation.current
    isOwnNavigation.current = false
    if (isOwn) return
    if (starting) return onNewChat()
    const message: FirstMessage = { text: asText(asRecord(state).prompt) }
    if (!message.text) return
    // Remove the message from the history first. Otherwise going back or reloading would send it again.
    isOwnNavigation.current = true
    void navigate(pathname + search, { replace: true })
    try {
      message.origin = sectionChatContext(state)
      message.files = attachmentsFromSelection(state)
      await start(message)
    } catch (error) {
      const reason = error instanceof FileTooBig ? t('composer.file_too_big') : errorMessage(error)
      returnMessageToComposer(undefined, { ...message, reason })
    }
  })

  useEffect(() => void sendRequest(), [key])
}
