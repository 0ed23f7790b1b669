import type { ReactNode } from 'react'
import { useFocusAfterViewChange } from '#base/lostFocus.ts'
import { DialogTitle, Modal } from '#kit/dialogs/Dialog.tsx'

const FRAME_CLASS = '@container flex flex-col gap-3 rounded-card bg-surface p-3 outline-none md:p-4'

/**
 * Keeps Escape from closing the full-screen view while a row or the search box has focus. There, Escape clears the
 * selection or the search.
 */
function ignoreEscapeInRowOrSearch(key: KeyboardEvent) {
  if (key.target instanceof Element && key.target.matches('tr, input[type=search]')) key.preventDefault()
}

type Props = { title: string; expanded: boolean; onExitFullScreen: () => void; children: ReactNode }

/**
 * Shows the workspace as a card on the page, or in full screen. The content is remounted when the user switches between
 * them.
 */
export function CardOrFullScreen({ title, expanded, onExitFullScreen, children }: Props) {
  const card = useFocusAfterViewChange<HTMLElement>(expanded)
  if (!expanded) {
    return (
      <section ref={card} tabIndex={-1} aria-label={title} className={`${FRAME_CLASS} shadow-card`}>
        {children}
      </section>
    )
  }
  return (
    <Modal
      data-expanded=""
      onClose={onExitFullScreen}
      onEscapeKeyDown={ignoreEscapeInRowOrSearch}
      className={`${FRAME_CLASS} fixed inset-2.5 z-dialog overflow-y-auto shadow-float *:shrink-0`}
    >
      <DialogTitle hidden>{title}</DialogTitle>
      {children}
    </Modal>
  )
}
