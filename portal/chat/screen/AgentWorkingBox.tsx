import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import { TopProgressBar } from '#kit/loading/TopProgressBar.tsx'
import { chatTexts } from '#locale/texts/chat.ts'
import { useTexts } from '#locale/translate.ts'

/** Shown while the server is answering in this conversation, but this page does not receive the answer yet. */
export function AgentWorkingBox() {
  const t = useTexts(chatTexts)
  return (
    <div role="status" className="animate-pop-in overflow-hidden rounded-card bg-surface shadow-float">
      <div className="flex items-center gap-3 px-4.5 py-3">
        <InfinityLoader className="size-6 text-accent" />
        <div>
          <p className="font-semibold">{t('screen.working')}</p>
          <p className="text-muted text-note">{t('screen.working_line')}</p>
        </div>
      </div>
      <TopProgressBar active />
    </div>
  )
}
