import { useQuery } from '@tanstack/react-query'
import { useCan } from '#core/access.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { useTexts } from '#locale/translate.ts'
import { ItemButton, ListDialog, type TableDialogProps } from './ListDialog.tsx'

export function ObjectFlows({ object: { clave }, onClose }: TableDialogProps) {
  const t = useTexts(objectTexts)
  const can = useCan()
  const { run, busy, error } = useAction()
  const queryKey = ['obj-rules', clave] as const
  const flows = useQuery({ queryKey, queryFn: () => apiClient.objRules(clave) })
  const setActive = (id: string, activo: boolean) =>
    run(() => apiClient.setObjRule(id, { activo }), { refresh: [queryKey] })

  return (
    <ListDialog
      title={t('o.flows')}
      subtitle={t('o.flows_sub')}
      empty={t('o.no_flows')}
      query={flows}
      error={error}
      onClose={onClose}
    >
      {({ id, nombre, resumen, activo, ultima }) => (
        <>
          <div className="flex items-center justify-between gap-2">
            <h3 className="font-semibold">{nombre}</h3>
            {can('automatizar') && (
              <ItemButton busy={busy} onClick={() => setActive(id, !activo)}>
                {t(activo ? 'o.pause' : 'o.resume')}
              </ItemButton>
            )}
          </div>
          <p className="mt-0.5 text-compact text-muted">{resumen}</p>
          {ultima && (
            <p className={`mt-1.5 text-caption ${ultima.ok ? 'text-ok' : 'text-bad'}`}>
              {ultima.ok ? t('o.last_ok') : `${t('o.last_fail')}: ${ultima.detalle ?? ''}`}
              {` · ${formatDateTime(ultima.at)}`}
            </p>
          )}
        </>
      )}
    </ListDialog>
  )
}
