import { useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { SystemAdminEntry } from '#core/api/systemRecords.ts'
import { useCurrentUser } from '#core/session.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { ShieldCheckIcon } from '#locale/brivokUiIcons.ts'
import { PaneCard } from '../parts/PaneCard.tsx'
import { PaneRow, PaneRows, PaneRowsSkeleton } from '../parts/PaneRows.tsx'
import { RowButton } from '../parts/RowButton.tsx'
import { CardQueryState } from './CardQueryState.tsx'
import { adminsQuery } from './systemQueries.ts'

const USER_STATUS_LABELS = new Map([
  ['active', 'Activo'],
  ['pending', 'Pendiente de registro'],
  ['verification', 'Pendiente de confirmar correo'],
  ['disabled', 'Cuenta suspendida'],
])
const REMOVE = 'Quitar acceso global'

export function SystemAdminsCard() {
  const admins = useQuery(adminsQuery)
  const me = useCurrentUser()?.username
  const action = useAction()

  async function remove({ username, name }: SystemAdminEntry) {
    const message = `¿Quitás el acceso global de BRIVOK a ${name || username}? Su usuario de empresa no cambia.`
    if (action.busy || !(await confirmDialog({ title: REMOVE, message, confirm: REMOVE, danger: true }))) return
    await action.run(() => apiClient.setSystemAdmin(username, false), {
      notice: 'Acceso global quitado.',
      // Administrators who remove their own access also lose this pane, so refetch the user.
      refresh: ['system-admins', 'limits', 'auth-users', ...(username === me ? (['me'] as const) : [])],
    })
  }

  return (
    <PaneCard
      mark={<ShieldCheckIcon />}
      title="Administradores globales"
      description="Equipo que administra BRIVOK y el número de WhatsApp. Quitar el acceso global no cambia el rol dentro de su empresa."
    >
      <CardQueryState
        query={admins}
        loading={<PaneRowsSkeleton label="Comprobando accesos…" />}
        failed="No pudimos comprobar los administradores."
      >
        {(entries) => (
          <PaneRows>
            {entries.map((entry) => (
              <PaneRow key={entry.username} title={entry.name || entry.username} detail={entry.name && entry.username}>
                <Pill tone={entry.estado === 'active' ? 'neutral' : 'warn'}>
                  {USER_STATUS_LABELS.get(entry.estado) ?? 'Pendiente'}
                </Pill>
                <RowButton
                  danger
                  aria-label={`${REMOVE} a ${entry.name || entry.username}`}
                  aria-disabled={action.busy}
                  onClick={() => remove(entry)}
                >
                  {REMOVE}
                </RowButton>
              </PaneRow>
            ))}
          </PaneRows>
        )}
      </CardQueryState>
      <ActionLine error={action.error} notice={action.notice} scrollIntoView />
    </PaneCard>
  )
}
