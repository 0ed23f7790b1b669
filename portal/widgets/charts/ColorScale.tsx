import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'

const STEPS = [0.18, 0.38, 0.58, 0.78, 0.98]

/** A legend for the shades of the accent color, from "less" to "more". */
export function ColorScale() {
  const t = useTexts(widgetTexts)
  return (
    <p className="flex items-center gap-1 text-caption text-muted [print-color-adjust:exact]">
      <span className="mr-1">{t('w.map_less')}</span>
      {STEPS.map((opacity) => (
        <span key={opacity} style={{ opacity }} className="size-3 rounded-xs bg-accent" />
      ))}
      <span className="ml-1">{t('w.map_more')}</span>
    </p>
  )
}
