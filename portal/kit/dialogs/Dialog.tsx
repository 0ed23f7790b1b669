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
import { LateFailureLines } from '../actions/LateFailureLines.tsx'
import { FormRecoveryPrompt } from '../unsaved/FormRecoveryPrompt.tsx'
import { closeFunctionOfTopModal, useRegisterOpenModal } from './openModals.ts'
import { isPopupOpen } from './popup.ts'
import { type Focusable, visibleFocusTarget } from './visibleFocusTarget.ts'

export const DialogTitle = Primitive.Title
export const DialogClose = Primitive.Close

/**
 * Returns the focused element, which has just opened a dialog. A menu item is gone by the time the dialog closes, so
 * the menu's button is returned instead.
 */
function findOpener(): Focusable | null {
  const focused = document.activeElement
  const menuButton = focused?.closest('[role=menu]')?.getAttribute('aria-labelledby')
  if (menuButton) return document.getElementById(menuButton)
  if (focused === document.body) return null
  return focused instanceof HTMLElement || focused instanceof SVGElement ? focused : null
}

const openersByDialog = new WeakMap<EventTarget, Focusable[]>()

/**
 * Returns the elements that may get the focus after closing. If the opener is in another dialog, which may be gone by
 * then, the elements that opened that dialog follow.
 */
function findFocusCandidates(): Focusable[] {
  const opener = findOpener()
  const outerDialog = opener?.closest('[role=dialog], [role=alertdialog]')
  return opener ? [opener, ...((outerDialog && openersByDialog.get(outerDialog)) ?? [])] : []
}

/**
 * Focuses the dialog itself and not a button, which a held Enter would press. A field with `autoFocus` keeps the focus,
 * unless the dialog opens over another one, which still holds the focus at that moment. `data-first-field` works in
 * both cases.
 */
function focusDialog(event: Event) {
  event.preventDefault()
  if (!(event.target instanceof HTMLElement)) return
  const field = event.target.querySelector<HTMLElement>('[data-first-field]')
  ;(field ?? event.target).focus({ preventScroll: true })
}

/**
 * Focuses the element that opened the dialog. If it is disabled while the confirmed action runs, it gets the focus once
 * it is enabled again.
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
  /** Finds the element to focus after closing, if the one that opened the dialog is gone or disabled by then. */
  findFallbackFocus?: () => HTMLElement | null | undefined
}

const HANDLES_ESCAPE = '[data-keeps-escape], [type=search]:not(:placeholder-shown)'

/** Escape ends the editing of a name, or clears a search. Only the next Escape closes the dialog. */
const keepOpenWhileEditing = (event: KeyboardEvent) =>
  event.target instanceof Element && event.target.matches(HANDLES_ESCAPE) && event.preventDefault()

function DialogContent({ onCloseAutoFocus, findFallbackFocus, ...props }: ContentProps) {
  const [openers] = useState(findFocusCandidates)
  return (
    <Primitive.Content
      aria-describedby={undefined}
      onEscapeKeyDown={keepOpenWhileEditing}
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
        if (target) returnFocus(visibleFocusTarget(target))
      }}
      {...props}
    />
  )
}

type ModalProps = Omit<ContentProps, 'title'> & {
  open?: boolean
  /**
   * Called on Escape, the browser's back button, a click on the overlay or a `DialogClose`. The caller decides whether
   * the dialog closes.
   */
  onClose: () => void
  overlayClassName?: string
}

/** The behavior of a modal layer without a design. `className` positions it, and it must contain a `DialogTitle`. */
export function Modal({ open = true, onClose, overlayClassName, className, children, ...props }: ModalProps) {
  // Skip the entrance animation if this dialog replaces its placeholder (`LazyDialog`), or it would flicker.
  const [animationClass] = useState(() => document.querySelector('[data-waiting]') && 'animate-none!')
  // The click that closes a list or a menu must not also close the dialog with its half-filled form.
  const clickClosesPopup = useRef(false)
  const close = () => (closeFunctionOfTopModal() ?? onClose)()
  useRegisterOpenModal(open, onClose)
  // The dialog is rendered outside the frame, so it must be made inert during a company switch too.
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
          // Otherwise the second click of a double click that has closed a list would close the dialog.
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
          {/* Above the content and clear of the buttons at the bottom. Hidden in confirmation dialogs. */}
          <div className="absolute inset-x-6 bottom-20 z-1 mx-auto grid max-w-140 gap-2 empty:hidden in-[.z-confirm]:hidden print:hidden">
            <LateFailureLines inModal />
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

export type FixedParts = {
  /**
   * The buttons: a destructive one first, with `mr-auto`; then "Cancelar" with the ghost variant; the main one last.
   */
  footer?: ReactNode
  /** The result of the last action. It stays visible when the body scrolls. */
  outcome?: ReactNode
}

type DialogProps = ModalProps & Omit<HeaderProps, 'children'> & FixedParts & { bodyClassName?: string }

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
