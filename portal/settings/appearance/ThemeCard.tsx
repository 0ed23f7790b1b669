/*
 * Draws one theme as a toggle button with a miniature, a name, a description and color swatches.
 * It keeps no state: the parent says whether the theme is current and whether choosing is blocked,
 * and hears of a click through `onChoose`.
 */
import type { Theme } from '#core/theme/themes.ts'
import { CheckIcon } from '#locale/brivokUiIcons.ts'
import { themeTexts } from '#locale/texts/themes.ts'
import { useTexts } from '#locale/translate.ts'
import { ThemePreview } from './ThemePreview.tsx'

/**
 * `disabled` leaves the button focusable and only takes away its click handler, so `onChoose`
 * can't fire while it is set.
 */
type Props = { theme: Theme; current: boolean; disabled: boolean; onChoose(): void }

export function ThemeCard({ theme, current, disabled, onChoose }: Props) {
  const t = useTexts(themeTexts)
  // Also used as the `aria-label`, which keeps the description out of the button's accessible
  // name. The tests find a card by this name alone.
  const name = t.pair(theme.name, theme.name_en)
  return (
    <button
      type="button"
      aria-label={name}
      aria-pressed={current}
      // A disabled button would lose the focus at every save.
      aria-disabled={disabled}
      onClick={disabled ? undefined : onChoose}
      className="flex flex-col rounded-card border p-3 text-left transition hover:bg-soft aria-disabled:cursor-not-allowed aria-disabled:opacity-65 aria-pressed:border-accent aria-pressed:ring-1 aria-pressed:ring-accent"
    >
      <ThemePreview theme={theme} />
      <span className="mt-3 flex items-center justify-between font-semibold text-card">
        {name}
        {current && (
          <span className="grid size-5 place-items-center rounded-full bg-accent text-accent-foreground">
            <CheckIcon className="size-3" strokeWidth={3} />
          </span>
        )}
      </span>
      <span className="mt-0.5 min-h-[2lh] text-muted text-note">{t.pair(theme.description, theme.description_en)}</span>
      <span className="mt-2 flex gap-1.5">
        {[theme.accent, theme.accentSoft, theme.sidebar].map((background) => (
          <span key={background} className="size-4 rounded-full ring-1 ring-ink/10 ring-inset" style={{ background }} />
        ))}
      </span>
    </button>
  )
}
