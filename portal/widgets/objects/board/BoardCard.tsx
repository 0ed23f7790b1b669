import type { ObjectRow } from '#core/api/objectRecords.ts'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { objectTexts } from '#locale/texts/objects.ts'
import { useTexts } from '#locale/translate.ts'
import { RowCell } from '../ObjectCell.tsx'
import { type BoardFields, DRAGGED_ROW_TYPE } from './boardFields.ts'

export type CardControls = {
  fields: BoardFields
  canMove: boolean
  /** Whether a move is being saved. */
  busy: boolean
  onOpen: (row: ObjectRow) => void
  onMove: (id: string, stage: string | null) => void
}

/** The select appears on hover or focus. On touch screens, which have no hover, it is always visible. */
const MOVE_SELECT_CLASS =
  'flex h-7 w-full rounded-b-control bg-surface px-3 text-caption text-muted -outline-offset-2 transition hover:bg-soft hover:text-ink pointer-coarse:h-11 aria-disabled:cursor-progress md:pointer-fine:not-group-hover:not-group-focus-within:not-aria-expanded:opacity-0 print:hidden'

export function BoardCard({
  row,
  stage,
  fields,
  canMove,
  busy,
  onOpen,
  onMove,
}: CardControls & { row: ObjectRow; stage: string | null }) {
  const t = useTexts(objectTexts)
  const { title, money, lines } = fields
  const otherStages = fields.stage.opciones?.filter((option) => option !== stage)
  return (
    <li
      draggable={canMove && !busy}
      onDragStart={({ dataTransfer }) => {
        dataTransfer.setData(DRAGGED_ROW_TYPE, row.id)
        dataTransfer.effectAllowed = 'move'
      }}
      className="group relative rounded-control border bg-surface transition-colors hover:border-accent/40"
    >
      <button
        type="button"
        data-row={row.id}
        onClick={() => onOpen(row)}
        className="grid w-full grid-cols-1 gap-0.5 rounded-control px-3 pt-2.5 pb-1 text-left -outline-offset-2 only:pb-2.5"
      >
        <span className="wrap-anywhere line-clamp-2 print:line-clamp-none font-semibold">
          {title ? <RowCell field={title} row={row} /> : row.id}
        </span>
        {money && <RowCell field={money} row={row} />}
        {lines.map((field) => (
          <span key={field.clave} className="truncate text-caption text-muted">
            {field.nombre}: <RowCell field={field} row={row} />
          </span>
        ))}
      </button>
      {canMove && (
        <Select
          aria-label={t('o.move_to')}
          value=""
          busy={busy}
          onChange={({ target }) => onMove(row.id, target.value)}
          className={MOVE_SELECT_CLASS}
        >
          <option value="">{t('o.move_to')}</option>
          {otherStages && renderOptions(otherStages.map((option) => [option, option]))}
        </Select>
      )}
    </li>
  )
}
