import { useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import { useCan } from '#core/access.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { useTexts } from '#locale/translate.ts'
import { OBJECT_KEYS } from '../objectKeys.ts'
import { ItemButton, ListDialog, type TableDialogProps } from './ListDialog.tsx'

export function ObjectSources({ object: { clave }, onClose }: TableDialogProps) {
  const t = useTexts(objectTexts)
  const can = useCan()
  const { run, busy, error } = useAction()
  const queryKey = ['obj-sources', clave] as const
  const sources = useQuery({ queryKey, queryFn: () => apiClient.objSources(clave) })
  const runAndRefresh = (call: () => Promise<unknown>, name?: string) =>
    run(call, { name, refresh: [queryKey, ...OBJECT_KEYS] })

  return (
    <ListDialog
      title={t('o.sources')}
      subtitle={t('o.sources_sub')}
      empty={t('o.no_sources')}
      query={sources}
      error={error}
      onClose={onClose}
    >
      {({ id, nombre, tipo, activo, ultima_corrida: at, ultimo_resultado: last, ultimo_error: failure }) => (
        <>
          <div className="flex flex-wrap items-center gap-2">
            <h3 className="font-semibold">{nombre}</h3>
            <Pill>{t(tipo === 'archivo' ? 'o.src_file' : 'o.src_data')}</Pill>
            <div className="ml-auto flex gap-2">
              {tipo === 'datos' && can('editar_datos') && (
                <ItemButton busy={busy} onClick={() => runAndRefresh(() => apiClient.runObjSource(id), id)}>
                  {t('o.run_now')}
                </ItemButton>
              )}
              {can('automatizar') && (
                <ItemButton
                  busy={busy}
                  onClick={() => runAndRefresh(() => apiClient.setObjSource(id, { activo: !activo }))}
                >
                  {t(activo ? 'o.pause' : 'o.resume')}
                </ItemButton>
              )}
            </div>
          </div>
          {last && (
            <p className="mt-1.5 text-caption text-muted">
              {joinWithDots(
                t('o.src_last', { nuevas: last.nuevas, act: last.actualizadas, err: last.total_errores }),
                at && formatDateTime(at),
              )}
            </p>
          )}
          {failure && <p className="mt-1 text-bad text-caption">{failure}</p>}
        </>
      )}
    </ListDialog>
  )
}
