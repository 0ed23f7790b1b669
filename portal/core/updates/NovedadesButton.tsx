import { NotificationsIcon } from '#locale/brivokUiIcons.ts'
import { newsTexts } from '#locale/texts/news.ts'
import { useTexts } from '#locale/translate.ts'
import { ActionButton } from '../ui/Button.tsx'
import { Pill } from '../ui/Pill.tsx'
import { preloadNovedadesPanel } from './LazyNovedadesPanel.tsx'

export function NovedadesButton({ onClick, hayNuevas }: { onClick: () => void; hayNuevas: boolean }) {
  const t = useTexts(newsTexts)
  return (
    <ActionButton
      type="button"
      variant="ghost"
      aria-haspopup="dialog"
      className="-mr-2 gap-2 px-2 text-body text-muted hover:text-ink"
      onClick={onClick}
      onPointerEnter={preloadNovedadesPanel}
    >
      <NotificationsIcon />
      {t('news.titulo')}{' '}
      {hayNuevas && (
        <Pill tone="accent" className="h-5 px-2 uppercase">
          {t('news.nuevo')}
        </Pill>
      )}
    </ActionButton>
  )
}
