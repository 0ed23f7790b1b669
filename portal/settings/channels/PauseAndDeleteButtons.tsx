/*
 * Turns a click into a change record for the caller, either `{ activo: !active }` or `{ borrar:
 * true }`, and leaves the request, and asking for any confirmation, to `onChange`.
 */
import type { PauseOrDelete } from '#core/api/commonRecords.ts'
import { TrashIcon } from '#locale/brivokUiIcons.ts'
import { channelTexts } from '#locale/texts/channels.ts'
import { useTexts } from '#locale/translate.ts'
import { RowButton } from '../parts/RowButton.tsx'

/** The buttons that pause and delete a channel or a scheduled report. */
export function PauseAndDeleteButtons({
  active,
  busy,
  onChange,
}: {
  active: boolean
  /**
   * `aria-disabled` leaves a button focusable and does not stop its clicks, so both handlers test
   * `busy` themselves before they call `onChange`.
   */
  busy: boolean
  onChange: (change: PauseOrDelete) => void
}) {
  const t = useTexts(channelTexts)
  return (
    <>
      <RowButton aria-disabled={busy} onClick={() => busy || onChange({ activo: !active })}>
        {t(active ? 'ch.pause' : 'ch.activate')}
      </RowButton>
      <RowButton
        danger
        aria-label={t('ch.delete')}
        title={t('ch.delete')}
        aria-disabled={busy}
        onClick={() => busy || onChange({ borrar: true })}
        className="ml-auto px-1.5"
      >
        <TrashIcon />
      </RowButton>
    </>
  )
}
