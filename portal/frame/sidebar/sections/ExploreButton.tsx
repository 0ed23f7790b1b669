/*
 * Renders the sidebar button that opens the template gallery, as a full row with text on mobile
 * and as a square icon elsewhere. GalleryTrigger supplies the button's props; `className` comes
 * after them, so the sidebar's own styles win.
 */
import { classNames } from '#core/ui/classNames.ts'
import { TooltipHint } from '#core/ui/TooltipHint.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { GalleryTrigger } from '#sections/templates/GalleryTrigger.tsx'
import { rowClasses } from '../rowClasses.ts'

export function ExploreButton({ mobile }: { mobile: boolean }) {
  const label = useTexts(navTexts)('tpl.explore')
  return (
    <GalleryTrigger>
      {(buttonProps) => {
        const button = (
          <button
            type="button"
            aria-label={label}
            {...buttonProps}
            className={
              mobile
                ? classNames(rowClasses.line, 'mx-3 h-11 shrink-0 text-muted hover:bg-hover')
                : `${rowClasses.square} mx-auto`
            }
          >
            <PlusIcon />
            {mobile && label}
          </button>
        )
        // The mobile row shows its label as text, so only the bare icon needs a tooltip.
        return mobile ? button : <TooltipHint label={label}>{button}</TooltipHint>
      }}
    </GalleryTrigger>
  )
}
