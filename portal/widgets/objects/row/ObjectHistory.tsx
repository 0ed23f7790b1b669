import { useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { DataObject } from '#core/api/objectRecords.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { formatDateTime } from '#locale/formatDates.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { translateIfKnown, useTexts } from '#locale/translate.ts'
import { FieldChanges } from '../FieldChanges.tsx'

export function ObjectHistory({ object, rowId }: { object: DataObject; rowId: string }) {
  const t = useTexts(objectTexts)
  const history = useQuery({
    queryKey: ['obj-history', object.clave, rowId],
    queryFn: () => apiClient.objRowHistory(object.clave, rowId),
  })
  return (
    <ScreenState query={history} loading={<TableSkeleton rows={2} cols={2} compact />} empty={t('object.no_history')}>
      {(entries) => (
        <ol className="space-y-3">
          {entries.map(({ accion, usuario, desde, at, cambios }, index) => (
            <li key={index} className="border-l-2 pl-3">
              <p className="text-compact text-muted">
                <b className="font-semibold text-ink">{translateIfKnown(`o.act_${accion}`) ?? accion}</b>
                {` · ${joinWithDots(usuario || MISSING, translateIfKnown(`o.from_${desde}`) ?? desde, formatDateTime(at))}`}
              </p>
              {accion === 'cambio' && <FieldChanges object={object} changes={cambios} />}
            </li>
          ))}
        </ol>
      )}
    </ScreenState>
  )
}
