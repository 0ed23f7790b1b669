/*
 * Renders the button below the list and, once clicked, the template gallery in a dialog. The
 * button shows its label in the drawer; in the narrow sidebar it is only an icon, so a tooltip
 * gives the label. The state `open` connects the two: the click sets it, and the dialog or the
 * gallery resets it.
 */
import { useState } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { TooltipHint } from '#core/ui/TooltipHint.tsx'
import { LazyDialog } from '#kit/dialogs/LazyDialog.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { rowClasses } from '../rowClasses.ts'

const TemplatesGallery = lazyComponent(() => import('#sections/templates/TemplatesGallery.tsx'), 'TemplatesGallery')

/** The height is always the same, or the search box would move while the user types. */
const SIZE = 'h-[min(90dvh,1000px)] w-[min(1220px,95vw)]'

/** Opens the template gallery. Its code is downloaded when the pointer reaches the button. */
export function TemplatesGalleryButton({ mobile }: { mobile: boolean }) {
  const label = useTexts(navTexts)('tpl.explore')
  // The gallery is mounted only while this is true, so closing it discards its component state.
  const [open, setOpen] = useState(false)
  const button = (
    <button
      type="button"
      aria-label={label}
      aria-haspopup="dialog"
      onPointerEnter={TemplatesGallery.preload}
      onClick={() => setOpen(true)}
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
  // The dialog and the gallery both get `SIZE`, and must keep the same value for the height to
  // stay constant.
  return (
    <>
      {mobile ? button : <TooltipHint label={label}>{button}</TooltipHint>}
      {open && (
        <LazyDialog title={label} onClose={() => setOpen(false)} className={SIZE}>
          <TemplatesGallery open onOpenChange={setOpen} className={SIZE} />
        </LazyDialog>
      )}
    </>
  )
}
