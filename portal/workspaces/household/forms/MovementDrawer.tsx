/*
 * Records a new movement from a drawer. The submit button sits in the footer, outside the form
 * element, and is linked to it by `formId`. `saveMovement` checks the draft, converts it with
 * `toMovementBody` and sends it; a success clears part of the draft and closes the drawer. The
 * drawer has its own `writes`, so its errors appear inside it and not on the page behind.
 */
import { type SyntheticEvent, useId } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import { Button } from '#core/ui/Button.tsx'
import { DetailDrawer } from '#kit/dialogs/DetailDrawer.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { formatDate } from '#locale/formatDates.ts'
import { WriteButton } from '#workspaces/shared/forms/WriteButton.tsx'
import { WriteResultAlert } from '#workspaces/shared/page/PageAlerts.tsx'
import { useWrites } from '#workspaces/shared/page/useWrites.ts'
import { formatAmount, INVALID_AMOUNT_MESSAGE } from '../householdLabels.ts'
import { HOUSEHOLD_KEYS } from '../useHouseholdData.ts'
import { MovementFields } from './MovementFields.tsx'
import { CLEARED_AFTER_SAVE, createBlankMovement, toMovementBody } from './movementDraft.ts'

type Props = {
  open: boolean
  /** The displayed month. */
  month: string
  defaultDate: string
  /**
   * The page's currency. It is also compared with the saved movement's currency to decide whether
   * `onSaved` is needed.
   */
  defaultCurrency: string
  /**
   * Besides the user's own opening and closing, it is called with false after a save and with true
   * after a failed one.
   */
  onOpenChange: (open: boolean) => void
  /** Called with a message if the page does not show the saved movement, so that the user does not enter it again. */
  onSaved: (notice: string) => void
}

/** The drawer for a new movement. It stays mounted while closed, to keep the typed text. */
export function MovementDrawer({ open, month, defaultDate, defaultCurrency, onOpenChange, onSaved }: Props) {
  const formId = useId()
  const writes = useWrites(HOUSEHOLD_KEYS)
  const draft = useDraft(createBlankMovement(defaultDate, defaultCurrency), {
    name: open ? 'movimiento-personal' : undefined,
    warnOnLeave: open,
    busy: writes.busy,
    keptAcrossViews: true,
    presets: ['date', 'currency'],
  })

  async function saveMovement(event: SyntheticEvent<HTMLFormElement>) {
    event.preventDefault()
    // Call this before any `await`, because React sets `currentTarget` only while the event is
    // being handled. `fieldName` is the input's `name` in `MovementFields`, which for the draft's
    // `title` is "description".
    function showFieldError(fieldName: string, message: string) {
      writes.showError(message)
      event.currentTarget.querySelector<HTMLElement>(`[name=${fieldName}]`)?.focus()
    }
    const { title, amount } = draft.values
    if (!title.trim()) return showFieldError('description', 'Escribí una descripción.')
    // The type check rules out both an empty amount (null) and an invalid one. Zero can be typed
    // in the field, so it is refused here.
    if (typeof amount !== 'number' || amount <= 0) return showFieldError('amount', INVALID_AMOUNT_MESSAGE)

    const body = toMovementBody(draft.values, amount)
    // The draft is cleared only once the request has succeeded, so a failure keeps what was typed.
    async function send() {
      await apiClient.pfCreateMovement(body)
      draft.restart(CLEARED_AFTER_SAVE)
      onOpenChange(false)
      // With the page at "2026-12" in ARS, a movement of "2026-12-03" in ARS needs no notice. One
      // of "2026-11-30", or one in USD, does.
      if (!body.date.startsWith(month) || body.currency !== defaultCurrency)
        onSaved(
          `Registramos «${body.title}»: ${formatAmount(body.amountCents, body.currency)} el ${formatDate(body.date)}.`,
        )
    }
    // If the user closed the drawer while it was saving, reopen it to show the error.
    if (!(await writes.run('save', send, undefined, 'No pudimos registrar el movimiento.'))) onOpenChange(true)
  }

  return (
    <DetailDrawer
      open={open}
      onOpenChange={onOpenChange}
      title="Registrar movimiento"
      subtitle="Cargá un gasto, ingreso o compra en cuotas con tarjeta"
      outcome={<WriteResultAlert writes={writes} />}
      footer={
        <>
          <Button variant="ghost" onClick={() => onOpenChange(false)}>
            Cancelar
          </Button>
          <WriteButton type="submit" form={formId} variant="dark" writes={writes} name="save" busyLabel="Guardando…">
            Guardar movimiento
          </WriteButton>
        </>
      }
    >
      <form id={formId} onSubmit={saveMovement} className="grid grid-cols-2 gap-x-3 gap-y-4">
        <MovementFields draft={draft} pageCurrency={defaultCurrency} />
      </form>
    </DetailDrawer>
  )
}
