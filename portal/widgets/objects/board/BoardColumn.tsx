import { type DragEvent, useState } from 'react'
import type { BoardStage } from '#core/api/objectRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { useTexts } from '#locale/translate.ts'
import { pillToneOfOption } from '../fieldValues.ts'
import { MoreRowsNote } from '../notes.tsx'
import { ObjectCell } from '../ObjectCell.tsx'
import { BoardCard, type CardControls } from './BoardCard.tsx'
import { DRAGGED_ROW_TYPE } from './boardFields.ts'

const DOTS = { neutral: 'bg-muted', accent: 'bg-fixed-accent', warn: 'bg-warn', ok: 'bg-ok', bad: 'bg-bad' }

export function BoardColumn({ column, index, ...controls }: CardControls & { column: BoardStage; index: number }) {
  const t = useTexts(objectTexts)
  const [isDropTarget, setIsDropTarget] = useState(false)
  const { etapa, cantidad, total, filas } = column
  const { fields, canMove, onMove } = controls
  const name = etapa ?? t('o.no_stage')
  const canDrop = ({ dataTransfer }: DragEvent) => canMove && dataTransfer.types.includes(DRAGGED_ROW_TYPE)

  return (
    <li
      aria-label={name}
      tabIndex={-1}
      onDragOver={(event) => {
        if (!canDrop(event)) return
        event.preventDefault()
        setIsDropTarget(true)
      }}
      onDragLeave={({ currentTarget, relatedTarget }) =>
        currentTarget.contains(relatedTarget as Node | null) || setIsDropTarget(false)
      }
      onDrop={(event) => {
        setIsDropTarget(false)
        const id = canDrop(event) && event.dataTransfer.getData(DRAGGED_ROW_TYPE)
        if (!id) return
        event.preventDefault()
        onMove(id, etapa)
      }}
      className={classNames(
        'w-60 shrink-0 rounded-card border p-2 -outline-offset-2 transition-colors print:w-auto',
        isDropTarget ? 'border-accent bg-accent-soft' : 'border-transparent bg-ink/4',
      )}
    >
      <div className="px-1.5 pt-0.5 pb-2">
        <div className="flex items-center gap-2">
          <span
            className={classNames(
              'size-2 shrink-0 rounded-full',
              etapa === null ? 'bg-ink/15' : DOTS[pillToneOfOption(index)],
            )}
          />
          <h3 title={name} className="truncate font-semibold text-card">
            {name}
          </h3>
          <Pill className="figures ml-auto bg-surface">{formatNumber(cantidad)}</Pill>
        </div>
        {fields.money && (
          <p className="pl-4 text-compact">
            <ObjectCell field={fields.money} value={total} />
          </p>
        )}
      </div>
      <ul className="space-y-2 empty:hidden">
        {filas.map((row) => (
          <BoardCard key={row.id} {...controls} row={row} stage={etapa} />
        ))}
      </ul>
      <MoreRowsNote total={cantidad} given={filas.length} />
      {canMove && !filas.length && (
        <p className="rounded-control border border-ink/20 border-dashed py-6 text-center text-caption text-muted print:hidden">
          {t('o.drop_here')}
        </p>
      )}
    </li>
  )
}
