import { useReturnFocusToOpener } from '#base/lostFocus.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { CloseIcon, EnvelopeIcon, UndoIcon } from '#locale/brivokUiIcons.ts'
import { pluralize } from '../../shared/pluralize.ts'

type Props = {
  count: number
  /** Whether the bar covers the headings of the table, so that the rows do not move when the bar appears. */
  coversTableHead: boolean
  disabled: boolean
  onSend: () => void
  onCreditNotes?: () => void
  onClear: () => void
}

export function SelectionBar({ count, coversTableHead, disabled, onSend, onCreditNotes, onClear }: Props) {
  useReturnFocusToOpener()
  // Use `aria-disabled`, so that the focus can return to the button when the confirmation dialog closes.
  const buttonProps = (step: () => void) => ({ 'aria-disabled': disabled, onClick: () => disabled || step() })
  return (
    <div
      className={classNames(
        'sticky top-0 z-20 flex items-center gap-x-2 gap-y-1.5 bg-accent-soft px-3 print:hidden',
        coversTableHead ? '-mb-8.5 ml-11.5 h-8.5 rounded-l-compact' : 'flex-wrap py-2',
      )}
    >
      <span role="status" className="mr-2 font-semibold text-accent text-compact">
        {pluralize(count, 'comprobante seleccionado', 'comprobantes seleccionados')}
      </span>
      <div className="@max-xl:order-last flex @max-xl:basis-full gap-2">
        <ActionButton type="button" size="sm" {...buttonProps(onSend)}>
          <EnvelopeIcon />
          Revisar destinatarios
        </ActionButton>
        {onCreditNotes && (
          <ActionButton type="button" size="sm" {...buttonProps(onCreditNotes)}>
            <UndoIcon />
            Notas de crédito
          </ActionButton>
        )}
      </div>
      <ActionButton
        type="button"
        size="sm"
        variant="ghost"
        aria-label="Limpiar selección"
        onClick={onClear}
        className="ml-auto"
      >
        {coversTableHead ? 'Limpiar selección' : <CloseIcon />}
      </ActionButton>
    </div>
  )
}
