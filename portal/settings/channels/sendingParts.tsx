// What a channel and a scheduled report have in common.
import type { ReactNode } from 'react'
import type { PauseOrDelete } from '#core/api/commonRecords.ts'
import { AlertCircleIcon, ConfirmIcon, TrashIcon } from '#locale/brivokUiIcons.ts'
import { channelTexts } from '#locale/texts/channels.ts'
import { useTexts } from '#locale/translate.ts'
import { RowButton } from '../parts/RowButton.tsx'

/**
 * Shows the outcome of a sending in a `status` region, so that a screen reader can announce it
 * without moving the focus. `ok` picks both the icon and the text colour, so the outcome doesn't
 * depend on colour alone.
 */
export function LastSending({ ok, children }: { ok: boolean; children: ReactNode }) {
  const Mark = ok ? ConfirmIcon : AlertCircleIcon
  return (
    <p role="status" className={`flex gap-1.5 text-note ${ok ? 'text-ok' : 'text-bad'}`}>
      <Mark className="mt-0.5 size-3.5 shrink-0" />
      <span className="wrap-anywhere min-w-0">{children}</span>
    </p>
  )
}

/**
 * Keeps no state: a click only hands the wanted change to `onChange`. If `active` is false, the
 * first button sends `{ activo: true }`. `aria-disabled` by itself doesn't stop a click, so each
 * handler checks `busy` first.
 */
export function PauseAndDelete({
  active,
  busy,
  onChange,
}: {
  active: boolean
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
