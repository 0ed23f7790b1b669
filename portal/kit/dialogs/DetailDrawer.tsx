import { type ReactNode, use } from 'react'
import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { CloseIcon } from '#locale/brivokUiIcons.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { viewTexts } from '#locale/texts/views.ts'
import { useTexts } from '#locale/translate.ts'
import { CopyButton } from '../actions/CopyButton.tsx'
import { FormScope } from '../fields/useLeaveCheck.ts'
import { DialogClose, DialogTitle, type FooterAndOutcome, Modal } from './Dialog.tsx'
import '../motion.css'

type DrawerProps = FooterAndOutcome & {
  open: boolean
  onOpenChange: (open: boolean) => void
  title: ReactNode
  badge?: ReactNode
  subtitle?: ReactNode
  amount?: string
  wide?: boolean
  closeLabel?: string
  /** Set this if the drawer can be opened from a dialog. The drawer is then shown above the dialog. */
  overDialogs?: boolean
  className?: string
  children?: ReactNode
}

/** The number of characters of the longest amount that fits on a phone in the largest font size. */
const MAX_LENGTH_IN_LARGE_FONT = 18

/** The details of one record, beside its list. */
export function DetailDrawer({
  open,
  onOpenChange,
  title,
  badge,
  subtitle,
  amount,
  wide,
  footer,
  outcome,
  closeLabel,
  overDialogs,
  className,
  children,
}: DrawerProps) {
  const t = useTexts(viewTexts)
  // A drawer opened from the settings must be above the settings dialog.
  const layer = use(FormScope) === 'settings' || overDialogs ? 'z-dialog' : 'z-drawer'
  return (
    <Modal
      open={open}
      onClose={() => onOpenChange(false)}
      overlayClassName={classNames(layer, 'bg-veil')}
      className={classNames(
        'drawer-slide fixed inset-y-0 right-0 flex w-full flex-col bg-surface text-ink shadow-drawer outline-none',
        layer,
        wide ? 'max-w-170' : 'max-w-135',
        className,
      )}
    >
      <div className="relative mx-5 border-b py-5 md:mx-8 md:pt-6 md:pb-5.5">
        <div className="flex flex-wrap items-center gap-x-2.5 gap-y-1 pr-10">
          <DialogTitle className="wrap-anywhere text-heading">{title}</DialogTitle>
          {badge}
        </div>
        {subtitle && <div className="wrap-anywhere text-muted">{subtitle}</div>}
        {/* An amount that is too long even for the smaller font wraps. If it were truncated, it would look like a
            smaller amount. */}
        {amount != null && (
          <div
            className={classNames(
              'wrap-anywhere mt-3.5 text-display tabular-nums',
              amount.length > MAX_LENGTH_IN_LARGE_FONT && 'max-sm:text-figure',
            )}
          >
            {amount}
          </div>
        )}
        <DialogClose asChild>
          <IconButton label={closeLabel ?? t('kit.close_detail')} className="absolute top-4 -right-3 md:top-5">
            <CloseIcon />
          </IconButton>
        </DialogClose>
      </div>
      <div className="px-5 pt-4 empty:hidden md:px-8">{outcome}</div>
      <div className="min-h-0 flex-1 space-y-5.5 overflow-y-auto px-5 pt-5.5 pb-8 md:px-8">{children}</div>
      {footer && (
        <div className="flex flex-wrap items-center justify-end gap-2 border-t px-5 py-4 empty:hidden md:px-8">
          {footer}
        </div>
      )}
    </Modal>
  )
}

export function DetailSection({
  title,
  action,
  children,
}: {
  title: ReactNode
  action?: ReactNode
  children?: ReactNode
}) {
  return (
    <section className="not-first-of-type:border-t not-first-of-type:pt-5.5">
      <div className="mb-4 flex items-center justify-between gap-3">
        <h3 className="font-semibold text-card">{title}</h3>
        {action}
      </div>
      {children}
    </section>
  )
}

export function DetailFieldGrid({ cols = 2, children }: { cols?: number; children?: ReactNode }) {
  return <dl className={classNames('grid gap-x-6 gap-y-2 sm:gap-y-5', cols === 2 && 'sm:grid-cols-2')}>{children}</dl>
}

/** On a phone, label and value share a line, so that a record's fields fit on the screen. */
const ON_ONE_LINE =
  'max-sm:flex max-sm:items-center max-sm:justify-between max-sm:gap-3 max-sm:[&>dt]:max-w-1/2 max-sm:[&>dd]:text-body max-sm:[&>dd]:flex-row-reverse max-sm:[&>dd]:text-right'

type FieldProps = { label: string; value?: ReactNode; copyValue?: string | null; full?: boolean; mono?: boolean }

export function DetailField({ label, value, copyValue, full, mono }: FieldProps) {
  const t = useTexts(viewTexts)
  // On a phone, long values do not fit beside their label. Fields with `full` usually have long values, except for
  // codes.
  const sharesLine = !full || mono || copyValue
  return (
    <div className={classNames('min-w-0', full && 'col-span-full', sharesLine && ON_ONE_LINE)}>
      <dt className="text-muted text-note">{label}</dt>
      <dd className="flex min-h-6.5 items-center gap-1 font-semibold text-card">
        <div className={classNames('wrap-anywhere min-w-0', mono && 'tabular-nums')}>{value ?? MISSING}</div>
        {copyValue && (
          <CopyButton
            text={copyValue}
            label={t('kit.copy_field', { name: label.toLowerCase() })}
            className="size-6.5 [&_svg]:size-3.75"
          />
        )}
      </dd>
    </div>
  )
}
