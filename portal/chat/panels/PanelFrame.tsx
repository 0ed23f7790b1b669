import { type CSSProperties, type ReactNode, useEffect, useLayoutEffect, useRef } from 'react'
import { useReturnFocusToOpener } from '#base/lostFocus.ts'
import { useMediaQuery } from '#base/useMediaQuery.ts'
import { PANEL_BESIDE_CHAT, panelCountBesideChat } from '#conversations/chatPanels.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { DialogTitle, Modal } from '#kit/dialogs/Dialog.tsx'
import { CloseIcon } from '#locale/brivokUiIcons.ts'
import { useCloseOnEscape } from './useCloseOnEscape.ts'

type Props = {
  label: string
  onClose: () => void
  /** Must set the panel's width, both as an overlay and as a column (with the prefix `lg:`). */
  className: string
  style?: CSSProperties
  /** Whether the panel covers the chat even in a wide window. */
  overlay?: boolean
  /**
   * Whether the agent can also open the panel. If so, the panel does not take the focus, because the user may be
   * typing.
   */
  opensAutomatically?: boolean
  children: ReactNode
}

/**
 * Moves the focus to a panel that was opened with the keyboard. With Tab alone, the user would have to pass through the
 * whole conversation first.
 */
function useFocusIfOpenedByKeyboard(active: boolean) {
  const column = useRef<HTMLElement>(null)
  useEffect(() => {
    if (active && document.activeElement?.matches('button:focus-visible')) column.current?.focus()
  }, [])
  return column
}

/** A side panel: a column beside the chat, or an overlay in a narrow window. */
export function PanelFrame({ label, onClose, className, style, overlay, opensAutomatically, children }: Props) {
  useReturnFocusToOpener()
  useCloseOnEscape(onClose)
  const column = useFocusIfOpenedByKeyboard(!opensAutomatically)
  const beside = useMediaQuery(PANEL_BESIDE_CHAT) && !overlay
  useLayoutEffect(() => {
    if (!beside) return
    panelCountBesideChat.update((count) => count + 1)
    return () => panelCountBesideChat.update((count) => count - 1)
  }, [beside])

  if (beside) {
    const columnClass =
      'relative flex min-h-0 shrink-0 flex-col rounded-tl-card border-t border-l bg-surface outline-none'
    return (
      <aside ref={column} tabIndex={-1} aria-label={label} style={style} className={classNames(columnClass, className)}>
        {children}
      </aside>
    )
  }
  const overlayClass =
    'fixed inset-y-0 right-0 z-drawer flex animate-fade-in flex-col bg-surface shadow-drawer outline-none'
  return (
    <Modal onClose={onClose} overlayClassName="z-drawer" style={style} className={classNames(overlayClass, className)}>
      <DialogTitle hidden>{label}</DialogTitle>
      {children}
    </Modal>
  )
}

type HeaderProps = { title: string; count?: number; closeLabel: string; onClose: () => void }

export function PanelHeader({ title, count, closeLabel, onClose }: HeaderProps) {
  return (
    <div className="flex h-13 shrink-0 items-center gap-2 border-b pr-2.5 pl-4">
      <h2 className="truncate font-semibold text-card">{title}</h2>
      <span className="figures text-muted text-note">{count}</span>
      <IconButton label={closeLabel} onClick={onClose} className="ml-auto">
        <CloseIcon />
      </IconButton>
    </div>
  )
}
