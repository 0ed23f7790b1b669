import { useQueryClient } from '@tanstack/react-query'
import { type ReactNode, useRef, useState } from 'react'
import { Composer } from '#chat/composer/Composer.tsx'
import { emitComposerInsert, returnToComposer } from '#conversations/composerBus.ts'
import { queueActions } from '#conversations/sendQueue.ts'
import { stopReply } from '#conversations/stopping.ts'
import { useViewQuestions } from '#conversations/viewQuestions.ts'
import { errorMessage } from '#core/api/errors.ts'
import { useSectionContextText, useSectionFlags } from '#kit/sections/sectionContext.ts'
import { boardTexts } from '#locale/texts/board.ts'
import { sessionTexts } from '#locale/texts/session.ts'
import { useTexts } from '#locale/translate.ts'
import { type AssistedScreen, draftIdOf, type ScreenMessage, sendFromScreen } from './screenMessages.ts'
import { type ScreenConversation, useConversationFlag } from './useScreenConversation.ts'

type Props = Pick<ScreenConversation, 'busy' | 'reading' | 'onSent'> & {
  screen: AssistedScreen
  cid?: string
  toggle: ReactNode
}

function ContextLine({ contextKey }: { contextKey: string }) {
  const text = useSectionContextText(contextKey)
  return (
    <p
      title={text}
      className="not-in-data-resting:-mt-1 not-in-data-resting:mb-2 flex w-full items-center gap-2 px-2 text-caption text-muted"
    >
      <span className="size-1.5 shrink-0 rounded-full bg-accent" />
      <span className="truncate">{text}</span>
    </p>
  )
}

export function SectionComposer({ screen, cid, busy, reading, onSent, toggle }: Props) {
  const t = useTexts(boardTexts, sessionTexts)
  const cache = useQueryClient()
  const draftId = draftIdOf(screen.storageKey)
  const { pendiente, described } = useSectionFlags(screen.contextKey)
  const blocked = pendiente || reading
  const stopping = useConversationFlag(cid, 'stopping')
  // From the send until its conversation is there. The reference knows it before the next drawing does.
  const [opening, setOpening] = useState<'sent' | 'stopped'>()
  const latestOpening = useRef(opening)

  function markOpening(now?: typeof opening) {
    latestOpening.current = now
    setOpening(now)
  }

  async function send(message: ScreenMessage) {
    markOpening('sent')
    try {
      return await sendFromScreen(screen, message, cache, (sentTo) => {
        onSent(sentTo)
        // The message sets out right after this, and only then is there something to stop.
        if (latestOpening.current === 'stopped') queueMicrotask(() => void stopReply(sentTo))
        markOpening()
      })
    } catch (error) {
      markOpening()
      return { status: 'refused', reason: errorMessage(error, t('set.sin_servidor')) } as const
    }
  }

  function stop() {
    if (latestOpening.current) markOpening('stopped')
    else if (cid) void stopReply(cid)
  }

  async function sendOrQueue(text: string) {
    if (busy || blocked || latestOpening.current) return queueActions(draftId).add(text)
    const outcome = await send({ text })
    if (outcome.status === 'refused') returnToComposer(draftId, { text, reason: outcome.reason })
  }

  useViewQuestions(({ prompt, autoSend }) => {
    // After what the user has typed, never in its place: a page may ask at any moment.
    if (autoSend) void sendOrQueue(prompt)
    else emitComposerInsert(draftId, prompt)
    return autoSend
  })

  return (
    <Composer
      rests
      draftId={draftId}
      contextCid={cid ?? null}
      streaming={busy || opening !== undefined}
      stopping={stopping || opening === 'stopped'}
      blocked={blocked}
      placeholder={t('board.ask_ph')}
      header={described && <ContextLine contextKey={screen.contextKey} />}
      leadingAction={toggle}
      onSend={(text, files, sociedad) => send({ text, files, sociedad })}
      onStop={stop}
      className="pointer-events-auto w-full max-w-155 shrink-0"
    />
  )
}
