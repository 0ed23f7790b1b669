import { Dialog as Primitive } from 'radix-ui'
import { type ComponentProps, type ReactNode, useRef, useState } from 'react'
import { ignoreDoubleClick } from '#base/press.ts'
import { useStore } from '#base/store.ts'
import { isSwitchingCompany } from '#core/api/companySwitch.ts'
import { classNames } from '#core/ui/classNames.ts'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { CloseIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { LateFailureLines } from '../actions/LateFailureLines.tsx'
import { FormRecoveryPrompt } from '../unsaved/FormRecoveryPrompt.tsx'
import { topModal, useOpenModal } from './openModals.ts'
import { isPopupOpen } from './popup.ts'
import { type Focusable, visibleOpener } from './visibleOpener.ts'

export const DialogTitle = Primitive.Title
export const DialogClose = Primitive.Close

/** A menu's entry is gone by the time its dialog closes, so the menu's button stands in for it. */
function findOpener(): Focusable | null {
  const focused = document.activeElement
  const menuButton = focused?.closest('[role=menu]')?.getAttribute('aria-labelledby')
  if (menuButton) return document.getElementById(menuButton)
  if (focused === document.body) return null
  return focused instanceof HTMLElement || focused instanceof SVGElement ? focused : null
}

const openersByDialog = new WeakMap<EventTarget, Focusable[]>()

/** A dialog may take the place of the one that opened it: the keyboard then returns to what opened that one. */
function findOpeners(): Focusable[] {
  const opener = findOpener()
  const earlier = opener?.closest('[role=dialog], [role=alertdialog]')
  return opener ? [opener, ...((earlier && openersByDialog.get(earlier)) ?? [])] : []
}

/**
 * Lands on the dialog itself, never on a button that a repeated Enter would press. `autoFocus` inside wins, unless the
 * dialog opens over another, which still holds the keyboard at that moment: `data-first-field` wins there too.
 */
function focusDialog(event: Event) {
  event.preventDefault()
  if (!(event.target instanceof HTMLElement)) return
  const field = event.target.querySelector<HTMLElement>('[data-first-field]')
  ;(field ?? event.target).focus({ preventScroll: true })
}

/** The work that a dialog has just allowed lets its button rest: the keyboard goes back once the button takes it again. */
function returnFocus(owner: Focusable) {
  owner.focus({ preventScroll: true })
  if (!owner.matches(':disabled')) return
  const rest = new MutationObserver(() => {
    if (owner.matches(':disabled')) return
    rest.disconnect()
    if (document.activeElement === document.body) owner.focus({ preventScroll: true })
  })
  rest.observe(owner, { attributeFilter: ['disabled'] })
}

type SurfaceProps = ComponentProps<typeof Primitive.Content> & {
  /** Takes the keyboard back when whatever opened the dialog is gone by its end, or can no longer be pressed. */
  findRefuge?: () => HTMLElement | null | undefined
}

const HANDLES_ESCAPE = '[data-keeps-escape], [type=search]:not(:placeholder-shown)'

/** In a name being edited Escape ends the editing, in a search it empties the box; only the next one closes the dialog. */
const keepOpenWhileEditing = (event: KeyboardEvent) =>
  event.target instanceof Element && event.target.matches(HANDLES_ESCAPE) && event.preventDefault()

function Surface({ onCloseAutoFocus, findRefuge, ...props }: SurfaceProps) {
  const [openers] = useState(findOpeners)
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
        const isThere = (one: Focusable) => one.isConnected && !(findRefuge && one.matches(':disabled'))
        const owner = openers.find(isThere) ?? findRefuge?.() ?? document.querySelector('main')
        if (owner) returnFocus(visibleOpener(owner))
      }}
      {...props}
    />
  )
}

type ModalProps = Omit<SurfaceProps, 'title'> & {
  open?: boolean
  /** Escape, the browser's way back, a click on the overlay or a `DialogClose`. The caller decides whether it closes. */
  onClose: () => void
  overlayClassName?: string
}

/** The behaviour of a modal layer without a look: `className` places it, and it must hold a `DialogTitle`. */
export function Modal({ open = true, onClose, overlayClassName, className, children, ...props }: ModalProps) {
  // From the empty one that stood there until its code had come: a second entrance would read as a flicker.
  const [animationClass] = useState(() => document.querySelector('[data-waiting]') && 'animate-none!')
  // The press that puts a list or a menu away must not take the half-filled form with it.
  const clickClosesPopup = useRef(false)
  const close = () => (topModal() ?? onClose)()
  useOpenModal(open, onClose)
  // It stands outside the frame, and must rest with it.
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
          // The second half of a double click that has put a list away does not close the modal either.
          onClick={() => (clickClosesPopup.current ? ignoreDoubleClick() : close())}
          className={classNames(dialogClasses.overlay, overlayClassName, animationClass)}
        />
        <Surface
          inert={isSwitching}
          onPointerDownOutside={(press) => press.preventDefault()}
          className={classNames(className, animationClass)}
          {...props}
        >
          {children}
          {/* Over the contents, however they are arranged, and clear of the buttons at the bottom. Never over a question. */}
          <div className="absolute inset-x-6 bottom-20 z-1 mx-auto grid max-w-140 gap-2 empty:hidden in-[.z-confirm]:hidden print:hidden">
            <LateFailureLines inModal />
            <FormRecoveryPrompt className="rounded-control shadow-float" />
          </div>
        </Surface>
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

/** The brand's header with the close button; `children` stand before that button. */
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
  /** The buttons: a destructive one first, with `mr-auto`; then "Cancelar" as a ghost; the main one last. */
  footer?: ReactNode
  /** How the last action went. It stays in sight wherever the body is scrolled to. */
  outcome?: ReactNode
}

type DialogProps = ModalProps & Omit<HeaderProps, 'children'> & FixedParts & { bodyClassName?: string }

/** A decision or a short form: header, a body that scrolls, and the buttons. */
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
      <div className={classNames('min-h-0 flex-1 overflow-y-auto px-6 py-5', bodyClassName)}>{children}</div>
      {footer && (
        <div className={dialogClasses.footer}>
          <div className="grid w-full gap-2 empty:hidden">{outcome}</div>
          {footer}
        </div>
      )}
    </Modal>
  )
}
