/*
 * Shows one user of a company with role and usage, and lets an administrator set the user's
 * monthly quota or switch the role. Both changes run through one shared action, so they have a
 * common busy state and a single message line below the row. The row doesn't update the user
 * itself: a write refreshes the queries, and the new values come back through the props.
 */
import type { FormEvent } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { Id } from '#core/api/commonRecords.ts'
import type { OrganizationUser } from '#core/api/systemRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Field } from '#kit/fields/Field.tsx'
import { NumberInput } from '#kit/fields/NumberInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { PaneRow } from '../../parts/PaneRows.tsx'
import { RowButton } from '../../parts/RowButton.tsx'

/**
 * The order matters, since a user can match several cases and the widest access wins: with
 * `system_admin` true and role `member`, the pill says "Administrador global".
 */
function RolePill({ system_admin, staff, role }: OrganizationUser) {
  if (system_admin) return <Pill tone="accent">Administrador global</Pill>
  if (staff) return <Pill tone="accent">Administrador BRIVOK</Pill>
  return role === 'admin' ? <Pill tone="accent">Administrador</Pill> : <Pill>Miembro</Pill>
}

export function UserQuotaRow({ org, user }: { org: Id; user: OrganizationUser }) {
  const { username, limit } = user
  // `||` and not `??`, so that an empty name also falls back to the username.
  const name = user.name || username
  const admin = user.role === 'admin'
  const action = useAction()
  // The draft's name holds the company and the username, so the same username in two companies
  // gets two names.
  const { values, field } = useDraft<{ quota?: number | null }>({ quota: limit }, { name: `cupo:${org}:${username}` })
  const { quota } = values

  // Refreshes the limits of this company only, plus the two lists that depend on users and access.
  // The promise is dropped because the outcome is read from `action.error` and `action.notice`.
  const write = (task: () => Promise<unknown>, notice: string) =>
    void action.run(task, { notice, refresh: [['limits', org], 'auth-users', 'access-meta'] })

  function saveQuota(event: FormEvent) {
    event.preventDefault()
    // `??` keeps 0, which blocks new queries, apart from an empty field, which is sent as null and
    // shares the company's quota. With `||`, a quota of 0 would turn into null.
    write(() => apiClient.saveLimits(org, { username, limit: quota ?? null }), 'Cupo guardado')
  }

  // Both the new role and the notice derive from the role before the change: an admin is sent
  // `member` and reads "Ahora es miembro".
  const toggleRole = () =>
    write(
      () => apiClient.systemUpdateUser(org, username, { role: admin ? 'member' : 'admin' }),
      admin ? 'Ahora es miembro' : 'Ahora es administrador',
    )

  // The role button is left out for global administrators and staff, whose pill doesn't depend on
  // `role`.
  return (
    <PaneRow
      title={
        <span className="flex flex-wrap items-center gap-x-1.5 gap-y-1">
          {name}
          {user.disabled && <Pill tone="bad">Suspendido</Pill>}
          <RolePill {...user} />
        </span>
      }
      detail={`${username} · ${formatNumber(user.used)} consultas este mes`}
      below={(action.error || action.notice) && <ActionLine error={action.error} notice={action.notice} />}
    >
      <form aria-label={name} onSubmit={saveQuota} className="flex flex-wrap items-end gap-2">
        {!user.system_admin && !user.staff && (
          <RowButton size="default" aria-disabled={action.busy} onClick={toggleRole} className="@max-2xl:order-last">
            {admin ? 'Hacer miembro' : 'Hacer administrador'}
          </RowButton>
        )}
        <Field label="Cupo mensual" className="w-42 gap-0.5" labelClassName="font-medium text-caption text-muted">
          <NumberInput
            min={0}
            max={1_000_000}
            aria-label={`Límite de ${name}`}
            placeholder="Comparte el cupo"
            value={quota}
            onChange={(typed) => {
              field('quota').onChange(typed)
              // Without this, "Cupo guardado" would stay next to a number that hasn't been saved
              // yet.
              action.dismiss()
            }}
            className="h-8 rounded-compact text-compact"
          />
        </Field>
        <ActionButton aria-disabled={action.busy}>Guardar cupo</ActionButton>
      </form>
    </PaneRow>
  )
}
