import { useQueryClient } from '@tanstack/react-query'
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { asRecord, asText } from '#base/values.ts'
import { Composer } from '#chat/composer/Composer.tsx'
import { emitComposerDraft, returnToComposer } from '#conversations/composerBus.ts'
import { queueActions } from '#conversations/sendQueue.ts'
import { stopReply } from '#conversations/stopping.ts'
import { errorMessage } from '#core/api/errors.ts'
import { useSectionContext, useSectionContextText } from '#kit/sections/sectionContext.ts'
import { boardTexts } from '#locale/texts/board.ts'
import { sessionTexts } from '#locale/texts/session.ts'
import { useTexts } from '#locale/translate.ts'
import { type AssistedScreen, draftIdOf, type ScreenMessage, sendFromScreen } from './screenMessages.ts'
import { useConversationFlag } from './useScreenConversation.ts'

/** Raised by a widget's own view, with `{ prompt, autoSend }`. */
const VIEW_ASKS = 'brivok:vista-ask'

type Props = { screen: AssistedScreen; cid?: string; busy: boolean; onSent: (cid: string) => void; toggle: ReactNode }

function ContextLine({ text }: { text: string }) {
  return (
    <p title={text} className="-mt-1 mb-2 flex items-center gap-2 px-2 text-caption text-muted">
      <span className="size-1.5 shrink-0 rounded-full bg-accent" />
      <span className="truncate">{text}</span>
    </p>
  )
}

export function SectionComposer({ screen, cid, busy, onSent, toggle }: Props) {
  const t = useTexts(boardTexts, sessionTexts)
  const cache = useQueryClient()
  const draftId = draftIdOf(screen.storageKey)
  const { pendiente } = useSectionContext(screen.contextKey)
  const contextText = useSectionContextText(screen.contextKey)
  const stopping = useConversationFlag(cid, 'stopping')
  // From the send until its conversation is there. The reference knows it before the next drawing does.
  const [opening, setOpening] = useState(false)
  const isOpening = useRef(false)

  function markOpening(now: boolean) {
    isOpening.current = now
    setOpening(now)
  }

  async function send(message: ScreenMessage) {
    markOpening(true)
    try {
      return await sendFromScreen(screen, message, cache, (sentTo) => {
        onSent(sentTo)
        markOpening(false)
      })
    } catch (error) {
      markOpening(false)
      return { status: 'refused', reason: errorMessage(error, t('set.sin_servidor')) } as const
    }
  }

  const answerView = useEffectEvent(async ({ prompt, autoSend }: Record<string, unknown>) => {
    const text = asText(prompt).trim()
    if (!text) return
    if (autoSend === false) return emitComposerDraft(draftId, text)
    if (busy || pendiente || isOpening.current) return queueActions(draftId).add(text)
    const outcome = await send({ text })
    if (outcome.status === 'refused') returnToComposer(draftId, { text, reason: outcome.reason })
  })

  useEffect(() => {
    const listener = (event: Event) => void answerView(asRecord((event as CustomEvent).detail))
    addEventListener(VIEW_ASKS, listener)
    return () => removeEventListener(VIEW_ASKS, listener)
  }, [])

  return (
    <Composer
      draftId={draftId}
      contextCid={cid ?? null}
      streaming={busy || opening}
      stopping={stopping}
      blocked={pendiente}
      placeholder={t('board.ask_ph')}
      header={contextText && <ContextLine text={contextText} />}
      leadingAction={toggle}
      onSend={(text, files, sociedad) => send({ text, files, sociedad })}
      onStop={() => cid && void stopReply(cid)}
      className="pointer-events-auto w-full max-w-155 shrink-0"
    />
  )
}
