import { Dialog as Primitive } from 'radix-ui'
import { type ComponentProps, type ReactNode, useRef, useState } from 'react'
import { ignoreDoubleClick } from '#base/clicks.ts'
import { useStore } from '#base/store.ts'
import { isSwitchingCompany } from '#core/api/companySwitch.ts'
import { classNames } from '#core/ui/classNames.ts'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { CloseIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { BackgroundErrorList } from '../actions/BackgroundErrorList.tsx'
import { FormRecoveryPrompt } from '../unsaved/FormRecoveryPrompt.tsx'
import { type Focusable, findVisibleFocusTarget } from './findVisibleFocusTarget.ts'
import { getTopModalCloser, useRegisterOpenModal } from './openModals.ts'
import { isPopupOpen } from './popup.ts'

export const DialogTitle = Primitive.Title
export const DialogClose = Primitive.Close

/**
 * Returns the focused element, which has just opened a dialog. A menu item is gone by the time the dialog closes, so
 * the menu's button is returned instead.
 */
function findDialogOpener(): Focusable | null {
  const focused = document.activeElement
  const menuButton = focused?.closest('[role=menu]')?.getAttribute('aria-labelledby')
  if (menuButton) return document.getElementById(menuButton)
  if (focused === document.body) return null
  return focused instanceof HTMLElement || focused instanceof SVGElement ? focused : null
}

const openersByDialog = new WeakMap<EventTarget, Focusable[]>()

/**
 * Returns the elements that may get the focus when this dialog closes, best first. The first is the element that opened
 * this dialog. If it is in an outer dialog, which may close too, the openers of the outer dialog follow.
 */
function findElementsToRefocus(): Focusable[] {
  const opener = findDialogOpener()
  const outerDialog = opener?.closest('[role=dialog], [role=alertdialog]')
  return opener ? [opener, ...((outerDialog && openersByDialog.get(outerDialog)) ?? [])] : []
}

/**
 * Focuses the dialog or its field with `data-first-field`. Never focuses a button, because an Enter key that is still
 * held down would press it. If the dialog opens above another one, `autoFocus` on a field has no effect.
 */
function focusDialog(event: Event) {
  event.preventDefault()
  if (!(event.target instanceof HTMLElement)) return
  const field = event.target.querySelector<HTMLElement>('[data-first-field]')
  ;(field ?? event.target).focus({ preventScroll: true })
}

/**
 * Focuses the element that opened the dialog. If this element is disabled because the confirmed action is running,
 * focuses it as soon as it is enabled again.
 */
function returnFocus(opener: Focusable) {
  opener.focus({ preventScroll: true })
  if (!opener.matches(':disabled')) return
  const observer = new MutationObserver(() => {
    if (opener.matches(':disabled')) return
    observer.disconnect()
    if (document.activeElement === document.body) opener.focus({ preventScroll: true })
  })
  observer.observe(opener, { attributeFilter: ['disabled'] })
}

type ContentProps = ComponentProps<typeof Primitive.Content> & {
  /**
   * Finds the element to focus after closing. Used if the element that opened the dialog has been removed or disabled.
   */
  findFallbackFocus?: () => HTMLElement | null | undefined
}

const HANDLES_ESCAPE = '[data-keeps-escape], [type=search]:not(:placeholder-shown)'

/** Keeps the dialog open if Escape only ends the editing of a name or clears a search. */
const keepDialogOpenWhileEditing = (event: KeyboardEvent) =>
  event.target instanceof Element && event.target.matches(HANDLES_ESCAPE) && event.preventDefault()

function DialogContent({ onCloseAutoFocus, findFallbackFocus, ...props }: ContentProps) {
  const [openers] = useState(findElementsToRefocus)
  return (
    <Primitive.Content
      aria-describedby={undefined}
      onEscapeKeyDown={keepDialogOpenWhileEditing}
      onOpenAutoFocus={(event) => {
        if (event.target) openersByDialog.set(event.target, openers)
        focusDialog(event)
      }}
      onCloseAutoFocus={(event) => {
        onCloseAutoFocus?.(event)
        if (event.defaultPrevented || document.activeElement !== document.body) return
        const canGetFocus = (element: Focusable) =>
          element.isConnected && !(findFallbackFocus && element.matches(':disabled'))
        const target = openers.find(canGetFocus) ?? findFallbackFocus?.() ?? document.querySelector('main')
        if (target) returnFocus(findVisibleFocusTarget(target))
      }}
      {...props}
    />
  )
}

type ModalProps = Omit<ContentProps, 'title'> & {
  open?: boolean
  /**
   * Called when the user presses Escape or the browser's back button, or clicks on the overlay or a `DialogClose`. The
   * dialog closes only if the caller then unmounts it or sets `open` to false.
   */
  onClose: () => void
  overlayClassName?: string
}

/** A dialog without a design. `className` must position it, and `children` must contain a `DialogTitle`. */
export function Modal({ open = true, onClose, overlayClassName, className, children, ...props }: ModalProps) {
  // Skip the entrance animation if this dialog replaces its placeholder (`LazyDialog`), or it would flicker.
  const [animationClass] = useState(() => document.querySelector('[data-waiting]') && 'animate-none!')
  // Whether the current click closes an open list or menu. Such a click must not also close the dialog, whose form may
  // be half filled in.
  const clickClosesPopup = useRef(false)
  const close = () => (getTopModalCloser() ?? onClose)()
  useRegisterOpenModal(open, onClose)
  // The frame is inert during a company switch. The dialog is rendered outside the frame, so make the dialog inert too.
  const isSwitching = useStore(isSwitchingCompany)
  return (
    <Primitive.Root open={open} onOpenChange={(next) => next || close()}>
      <Primitive.Portal>
        <Primitive.Overlay
          data-overlay=""
          inert={isSwitching}
          onPointerDown={() => {
            clickClosesPopup.current = isPopupOpen()
          }}
          // If this click has only closed a list or menu, also ignore the second click of a double click. Otherwise the
          // second click would close the dialog.
          onClick={() => (clickClosesPopup.current ? ignoreDoubleClick() : close())}
          className={classNames(dialogClasses.overlay, overlayClassName, animationClass)}
        />
        <DialogContent
          inert={isSwitching}
          onPointerDownOutside={(press) => press.preventDefault()}
          className={classNames(className, animationClass)}
          {...props}
        >
          {children}
          {/* Show these messages above the content, but not over the buttons at the bottom. Confirmation dialogs do
              not show the messages. */}
          <div className="absolute inset-x-6 bottom-20 z-1 mx-auto grid max-w-140 gap-2 empty:hidden in-[.z-confirm]:hidden print:hidden">
            <BackgroundErrorList inModal />
            <FormRecoveryPrompt className="rounded-control shadow-float" />
          </div>
        </DialogContent>
      </Primitive.Portal>
    </Primitive.Root>
  )
}

type HeaderProps = {
  title: ReactNode
  subtitle?: ReactNode
  icon?: ReactNode
  closeLabel?: string
  children?: ReactNode
}

/** The header with the close button. `children` are placed before that button. */
export function DialogHeader({ title, subtitle, icon, closeLabel, children }: HeaderProps) {
  const t = useTexts(commonTexts)
  return (
    <div className={dialogClasses.header}>
      {icon}
      <div className="wrap-anywhere min-w-0 flex-1">
        <DialogTitle className="text-heading">{title}</DialogTitle>
        {subtitle && <p className="text-note text-white/80 print:text-muted">{subtitle}</p>}
      </div>
      {children}
      <DialogClose aria-label={closeLabel ?? t('c.cerrar')} className={dialogClasses.close}>
        <CloseIcon />
      </DialogClose>
    </div>
  )
}

export type FooterAndOutcome = {
  /**
   * The buttons: a destructive one first, with `mr-auto`; then "Cancelar" with the ghost variant; the main one last.
   */
  footer?: ReactNode
  /** The result of the last action. It stays visible when the body scrolls. */
  outcome?: ReactNode
}

type DialogProps = ModalProps & Omit<HeaderProps, 'children'> & FooterAndOutcome & { bodyClassName?: string }

/** A dialog for a decision or a short form: a header, a body that scrolls, and the buttons. */
export function Dialog({
  title,
  subtitle,
  icon,
  closeLabel,
  footer,
  outcome,
  className,
  bodyClassName,
  children,
  ...props
}: DialogProps) {
  return (
    <Modal className={classNames(dialogClasses.content, className)} {...props}>
      <DialogHeader title={title} subtitle={subtitle} icon={icon} closeLabel={closeLabel} />
      <div className={classNames('min-h-0 flex-auto overflow-y-auto px-6 py-5', bodyClassName)}>{children}</div>
      {footer && (
        <div className={dialogClasses.footer}>
          <div className="grid w-full gap-2 empty:hidden">{outcome}</div>
          {footer}
        </div>
      )}
    </Modal>
  )
}
