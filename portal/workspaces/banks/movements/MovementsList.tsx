import { memo } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { BankMovement } from '#core/api/bankRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatBalance } from '../bankLabels.ts'
import { MovementAmount, MovementLine, type MovementRowsProps } from './movementParts.tsx'
import { referenceLabel } from './movementRules.ts'

const INNER_BLOCK_SIZE = 10
const OUTER_BLOCK_SIZE = 250
const ESTIMATED_HEIGHT_PX = 108

function MovementItem({ movement, onOpen }: { movement: BankMovement } & Pick<MovementRowsProps, 'onOpen'>) {
  const { banco, cuenta, moneda, empresa, referencia } = movement
  return (
    <MovementLine onOpen={() => onOpen(movement)} className="wrap-anywhere grid gap-0.5">
      <span className="flex items-baseline justify-between gap-3">
        <span className="font-semibold">{movement.descripcion}</span>
        <MovementAmount movement={movement} debitClassName="text-bad" />
      </span>
      <span className="text-caption text-muted *:block">
        <span>{joinWithDots(formatDate(movement.fecha), banco, cuenta, moneda)}</span>
        {empresa && <span>{empresa}</span>}
        {referencia && <span>{referenceLabel(movement)}</span>}
        <span>{`Saldo informado: ${formatBalance(movement.saldo, moneda, 'No informado')}`}</span>
      </span>
    </MovementLine>
  )
}

function renderBlocks({ movements, onOpen }: MovementRowsProps, size: number) {
  return Array.from({ length: Math.ceil(movements.length / size) }, (_, index) => (
    <Block key={index} size={size} movements={movements.slice(index * size, (index + 1) * size)} onOpen={onOpen} />
  ))
}

const haveSameMovements = (one: MovementRowsProps, other: MovementRowsProps) =>
  one.onOpen === other.onOpen &&
  one.movements.length === other.movements.length &&
  one.movements.every((movement, index) => movement === other.movements[index])

/**
 * A block of rows. React re-renders it only if its movements change, and the browser renders it only near the visible
 * area.
 */
const Block = memo(
  ({ movements, onOpen, size }: MovementRowsProps & { size: number }) => (
    <div
      style={{
        contentVisibility: 'auto',
        containIntrinsicBlockSize: `auto ${movements.length * ESTIMATED_HEIGHT_PX}px`,
      }}
    >
      {size > INNER_BLOCK_SIZE
        ? renderBlocks({ movements, onOpen }, INNER_BLOCK_SIZE)
        : movements.map((movement, index) => (
            // biome-ignore lint/a11y/useSemanticElements: an `li` must not be inside a block
            <div key={index} role="listitem">
              <MovementItem movement={movement} onOpen={onOpen} />
            </div>
          ))}
    </div>
  ),
  haveSameMovements,
)

/** The list of movements for screens that are too narrow for the table. */
export const MovementsList = (props: MovementRowsProps) => (
  // biome-ignore lint/a11y/useSemanticElements: a `ul` must not contain blocks
  <div role="list" aria-label="Movimientos bancarios">
    {renderBlocks(props, OUTER_BLOCK_SIZE)}
  </div>
)
