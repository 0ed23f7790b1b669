// Shows programs that the assistant has written, for example to read a connection's data. The labels are props, because
// the screens name the same actions differently.
import type { ReactNode } from 'react'
import type { VersionedChange } from '#core/api/commonRecords.ts'
import type { StaleKeys } from '#core/cacheKeys.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { ClockIcon, TrashIcon } from '#locale/brivokUiIcons.ts'

export const VersionPill = ({ version }: { version: number }) => <Pill>v{version}</Pill>

/** Returns "9 / 12" and `successLabel` if 9 of 12 runs succeeded, or `noRunsLabel` if there were no runs. */
export function formatRunCount(
  { ejecuciones, fallas }: { ejecuciones: number; fallas: number },
  successLabel: string,
  noRunsLabel: string,
) {
  return ejecuciones > 0 ? `${ejecuciones - fallas} / ${ejecuciones} ${successLabel}` : noRunsLabel
}

export function ProgramCode({ label, code, lastError }: { label: string; code: string; lastError?: string | null }) {
  return (
    <>
      {lastError && (
        <p className="wrap-anywhere rounded-control bg-bad-soft px-3 py-2 text-bad text-compact">{lastError}</p>
      )}
      <section
        aria-label={label}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard must be able to scroll it
        tabIndex={0}
        className="max-h-72 overflow-auto rounded-control bg-soft p-3"
      >
        <pre className="font-mono text-caption">{code}</pre>
      </section>
    </>
  )
}

type Props = {
  program: { version: number; activo: boolean }
  /** The labels of the buttons. Without `deleteQuestion`, deleting needs no confirmation. */
  labels: { pause: string; activate: string; previousVersion: string; delete: string; deleteQuestion?: string }
  update: (change: VersionedChange) => Promise<unknown>
  refresh: StaleKeys
  /** Returns additional buttons. If they use `run`, they share the busy state and the error message. */
  renderMoreButtons?: (run: (task: () => Promise<unknown>) => void, busy: boolean) => ReactNode
}

export function ProgramActions({ program: { version, activo }, labels, update, refresh, renderMoreButtons }: Props) {
  const action = useAction()
  const run = (task: () => Promise<unknown>) => action.run(task, { refresh })
  const send = (change: VersionedChange) => run(() => update(change))
  const buttonProps = { type: 'button', 'aria-disabled': action.busy } as const

  async function remove() {
    if (action.busy) return
    const message = labels.deleteQuestion
    if (!message || (await confirmDialog({ message, confirm: labels.delete, danger: true }))) send({ borrar: true })
  }

  return (
    <>
      <div className="flex flex-wrap gap-2">
        <ActionButton {...buttonProps} onClick={() => send({ activo: !activo })}>
          {activo ? labels.pause : labels.activate}
        </ActionButton>
        {renderMoreButtons?.(run, action.busy)}
        {version > 1 && (
          <ActionButton {...buttonProps} onClick={() => send({ volver_version_anterior: true })}>
            <ClockIcon />
            {labels.previousVersion}
          </ActionButton>
        )}
        <ActionButton {...buttonProps} onClick={remove} className="border-bad/35 text-bad sm:ml-auto">
          <TrashIcon />
          {labels.delete}
        </ActionButton>
      </div>
      <ActionLine error={action.error} />
    </>
  )
}
