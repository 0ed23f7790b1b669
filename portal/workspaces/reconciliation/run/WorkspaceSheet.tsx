import type { ReactNode } from 'react'
import { useFocusAfterSwitch } from '#base/lostFocus.ts'
import { DialogTitle, Modal } from '#kit/dialogs/Dialog.tsx'

const SHEET = '@container flex flex-col gap-3 rounded-card bg-surface p-3 outline-none md:p-4'

/** In a row it clears the selection, and in the search its text. */
function keepEscapeInside(key: KeyboardEvent) {
  if (key.target instanceof Element && key.target.matches('tr, input[type=search]')) key.preventDefault()
}

type Props = { title: string; expanded: boolean; onShrink: () => void; children: ReactNode }

/** A card on the page, or a layer over the whole window. The content is drawn anew when it changes place. */
export function WorkspaceSheet({ title, expanded, onShrink, children }: Props) {
  const card = useFocusAfterSwitch<HTMLElement>(expanded)
  if (!expanded) {
    return (
      <section ref={card} tabIndex={-1} aria-label={title} className={`${SHEET} shadow-card`}>
        {children}
      </section>
    )
  }
  return (
    <Modal
      data-expanded=""
      onClose={onShrink}
      onEscapeKeyDown={keepEscapeInside}
      className={`${SHEET} fixed inset-2.5 z-dialog overflow-y-auto shadow-float *:shrink-0`}
    >
      <DialogTitle hidden>{title}</DialogTitle>
      {children}
    </Modal>
  )
}
