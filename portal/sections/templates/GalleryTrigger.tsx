import { type ReactNode, useState } from 'react'
import { LazyDialog } from '#kit/dialogs/LazyDialog.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'

const TemplatesGallery = lazyComponent(() => import('./TemplatesGallery.tsx'), 'TemplatesGallery')

/** The height is always the same, or the search box would move while the user types. */
const SIZE = 'h-[min(90dvh,1000px)] w-[min(1220px,95vw)]'

type OpenButtonProps = { 'aria-haspopup': 'dialog'; onPointerEnter(): void; onClick(): void }

/**
 * Passes the props with which a button opens the template gallery. Its code is downloaded when the pointer reaches the
 * button.
 */
export function GalleryTrigger({ children }: { children: (buttonProps: OpenButtonProps) => ReactNode }) {
  const label = useTexts(navTexts)('tpl.explore')
  const [open, setOpen] = useState(false)
  return (
    <>
      {children({
        'aria-haspopup': 'dialog',
        onPointerEnter: TemplatesGallery.preload,
        onClick: () => setOpen(true),
      })}
      {open && (
        <LazyDialog title={label} onClose={() => setOpen(false)} className={SIZE}>
          <TemplatesGallery open onOpenChange={setOpen} className={SIZE} />
        </LazyDialog>
      )}
    </>
  )
}
