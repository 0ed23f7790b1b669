import { apiClient } from '#core/api/apiClient.ts'
import type { IdleItem } from '#core/api/knowledgeRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { formatUtcDate } from '#locale/formatDates.ts'
import { memoryTexts } from '#locale/texts/memory.ts'
import { useTexts } from '#locale/translate.ts'
import { RowButton } from '../parts/RowButton.tsx'
import { KindPill } from './Notes.tsx'

export function IdleItemRow({ item, isAdmin }: { item: IdleItem; isAdmin: boolean }) {
  const t = useTexts(memoryTexts)
  const action = useAction()
  const { tipo, clave, titulo, fijado } = item
  const isArchived = item.estado === 'archivado'
  // The restored item may be a skill, so refetch the list of the knowledge pane too.
  const restore = (options?: { fijar: true }) =>
    action.run(() => apiClient.restoreUnused({ tipo, clave, ...options }), { refresh: ['memory', 'skills'] })

  return (
    <article aria-label={titulo} className="flex min-w-0 flex-col gap-2 border-line border-t pt-3">
      <div className="flex flex-wrap gap-1.5">
        <KindPill textPrefix="mem.unused_kind_" kind={tipo} />
        <Pill>{t(isArchived ? 'mem.unused_archived' : 'mem.unused_idle')}</Pill>
      </div>
      <div className="flex flex-wrap items-center gap-2">
        <div className="wrap-anywhere min-w-0 flex-1 basis-40">
          <p className="font-semibold text-compact">{titulo}</p>
          <p className="text-muted text-note">
            {t('mem.unused_since')}: {formatUtcDate(item.ultimo_uso)}
          </p>
        </div>
        {(isAdmin || item.propio) && (
          <div className="flex gap-2">
            {isArchived && (
              <RowButton aria-disabled={action.busy} onClick={() => restore()}>
                {t('mem.unused_restore')}
              </RowButton>
            )}
            {!fijado && (
              <RowButton aria-disabled={action.busy} onClick={() => restore({ fijar: true })}>
                {t('mem.unused_keep')}
              </RowButton>
            )}
          </div>
        )}
      </div>
      <ActionLine error={action.error} />
    </article>
  )
}
