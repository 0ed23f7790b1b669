import { useEffect, useRef, useState } from 'react'
import { bringIntoView } from '#base/bringIntoView.ts'
import { useCan } from '#core/access.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { BoardStage, DataObject, ObjectBoard, ObjectRow } from '#core/api/objectRecords.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { shadeScrollEdges } from '#kit/lists/shadeScrollEdges.ts'
import { SentForApprovalNotice } from '../notes.tsx'
import { OBJECT_KEYS } from '../objectKeys.ts'
import { ObjectRowDialog } from '../row/ObjectRowDialog.tsx'
import { BoardColumn } from './BoardColumn.tsx'
import { selectBoardFields } from './boardFields.ts'

/**
 * After the user has moved a card to another column, focuses the card there. If the new column does not show the card,
 * focuses the column. Does nothing if the user has focused something else.
 */
function useFocusMovedCard(stages: BoardStage[]) {
  const frame = useRef<HTMLDivElement>(null)
  const movedCard = useRef<{ id: string; stage: string | null }>(undefined)
  useEffect(() => {
    if (!movedCard.current) return
    const { id, stage } = movedCard.current
    const currentStage = stages.find(({ filas }) => filas.some((row) => String(row.id) === id))
    if (currentStage && currentStage.etapa !== stage) return
    movedCard.current = undefined
    const column = frame.current?.querySelector('ul')?.children[stages.findIndex(({ etapa }) => etapa === stage)]
    const target = column?.querySelector(`[data-row="${CSS.escape(id)}"]`) ?? column
    if (document.activeElement === document.body && target instanceof HTMLElement) target.focus()
  }, [stages])
  return { frame, movedCard }
}

export function ObjectKanban({
  object,
  board,
  preview,
}: {
  object: DataObject
  board: ObjectBoard
  preview?: boolean
}) {
  const canMove = useCan()('editar_datos') && !preview
  const { run, busy, error } = useAction()
  const [opened, setOpened] = useState<ObjectRow>()
  const [awaitsApproval, setAwaitsApproval] = useState(false)
  const { frame, movedCard } = useFocusMovedCard(board.etapas)
  const fields = selectBoardFields(object, board)
  if (!fields) return null

  async function moveCard(id: string, stage: string | null) {
    setAwaitsApproval(false)
    movedCard.current = { id: String(id), stage }
    const { pendiente_creado } = await apiClient.updateObjRow(object.clave, id, { [board.por]: stage })
    setAwaitsApproval(Boolean(pendiente_creado))
  }

  return (
    <div ref={frame} className="grid grid-cols-1 gap-3">
      <ActionLine error={error} scrollIntoView />
      {awaitsApproval && (
        <div ref={bringIntoView}>
          <SentForApprovalNotice />
        </div>
      )}
      <ul
        ref={shadeScrollEdges}
        aria-label={object.nombre_plural}
        aria-busy={busy}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: an empty board must still scroll by keyboard
        tabIndex={0}
        className="relative flex gap-2.5 overflow-x-auto rounded-card pb-1 print:grid print:grid-cols-[repeat(auto-fit,minmax(9rem,1fr))]"
      >
        {board.etapas.map((column, index) => (
          <BoardColumn
            key={JSON.stringify(column.etapa)}
            column={column}
            index={index}
            fields={fields}
            canMove={canMove}
            busy={busy}
            onOpen={setOpened}
            onMove={(id, stage) => run(() => moveCard(id, stage), { refresh: OBJECT_KEYS })}
          />
        ))}
      </ul>
      {opened && (
        <ObjectRowDialog object={object} row={opened} editable={canMove} onClose={() => setOpened(undefined)} />
      )}
    </div>
  )
}
