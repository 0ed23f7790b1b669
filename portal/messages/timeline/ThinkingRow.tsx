/*
 * Shows a loader, a typing animation with two phrases and a seconds counter in one status row. It
 * takes no props, and its counter starts at 0 with each mount. The minimum width of the text
 * reserves room, so that the counter moves less while the phrase changes length.
 */
import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import { chatTexts } from '#locale/texts/chat.ts'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'
import { TypingText } from '../typing/TypingText.tsx'
import { ElapsedCounter } from './ElapsedCounter.tsx'

export function ThinkingRow() {
  const t = useTexts(chatTexts, messageTexts)
  return (
    <div role="status" className="flex h-7 items-center gap-2 text-compact text-muted">
      <InfinityLoader className="scale-125 text-accent" />
      <TypingText
        as="span"
        text={[t('chat.pensando'), t('msg.preparing')]}
        typingSpeed={42}
        deletingSpeed={18}
        pauseDuration={1200}
        typeEffect="fade"
        cursorStyle="bar"
        cursorColor="var(--color-accent)"
        className="min-w-[12.5em] font-semibold text-ink"
      />
      <ElapsedCounter />
    </div>
  )
}
