import { useQuery } from '@tanstack/react-query'
import { useId } from 'react'
import { useCan } from '#core/access.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { ObjectPendingChange } from '#core/api/objectRecords.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { useTexts } from '#locale/translate.ts'
import { FieldChanges } from '../FieldChanges.tsx'
import { OBJECT_KEYS } from '../objectKeys.ts'
import { ItemButton, ListDialog, type TableDialogProps } from './ListDialog.tsx'

export function ObjectApprovals({ object, onClose }: TableDialogProps) {
  const { clave, nombre_plural } = object
  const t = useTexts(objectTexts)
  const can = useCan()
  const { run, busy, error } = useAction()
  const listId = useId()
  // Always refetch, because colleagues request and decide changes too.
  const pending = useQuery({
    queryKey: ['obj-pending', clave],
    queryFn: () => apiClient.objPending(clave),
    staleTime: 0,
  })
  const decide = (change: ObjectPendingChange, approve: boolean) =>
    run(() => apiClient.resolvePending(change, approve), { name: change.id, refresh: OBJECT_KEYS })

  return (
    <ListDialog
      title={t('o.to_approve')}
      subtitle={nombre_plural}
      empty={t('o.nothing_pending')}
      query={pending}
      error={error}
      onClose={onClose}
    >
      {(change) => (
        <>
          <div id={listId + change.id}>
            <p className="text-compact text-muted">
              <b className="font-semibold text-ink">{change.titulo}</b>
              {` · ${change.solicitante || MISSING} · ${formatDateTime(change.creado)}`}
            </p>
            <FieldChanges object={object} changes={change.cambios} />
          </div>
          {can('aprobar_datos') && (
            <div className="mt-2.5 flex gap-2">
              <ItemButton
                variant="dark"
                aria-describedby={listId + change.id}
                busy={busy}
                onClick={() => decide(change, true)}
              >
                {t('o.approve')}
              </ItemButton>
              <ItemButton
                className="border-bad/35 text-bad"
                aria-describedby={listId + change.id}
                busy={busy}
                onClick={() => decide(change, false)}
              >
                {t('o.reject')}
              </ItemButton>
            </div>
          )}
        </>
      )}
    </ListDialog>
  )
}
