import { dismissStudio, openStudio, useStudio } from '#conversations/studio.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { studioTexts } from '#locale/texts/studio.ts'
import { useTexts } from '#locale/translate.ts'
import { ActivityDot } from './ActivityDot.tsx'
import type { StudioProps } from './Studio.tsx'

export function LiveButton({ conversationId, streaming }: StudioProps) {
  const t = useTexts(studioTexts)
  const studio = useStudio(conversationId)
  if (!studio) return null
  return (
    <ActionButton
      type="button"
      data-captioned=""
      variant="ghost"
      aria-label={t('studio.toggle')}
      title={t('studio.toggle')}
      aria-pressed={studio.open}
      onClick={() => (studio.open ? dismissStudio : openStudio)(conversationId)}
      className="px-2.5 aria-pressed:bg-hover"
    >
      <ActivityDot busy={streaming && studio.fase !== 'listo'} />
      {t('studio.live')}
    </ActionButton>
  )
}
