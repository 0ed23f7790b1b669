import { memo } from 'react'
import { joinFacts } from '#base/text.ts'
import type { BankMovement } from '#core/api/bankRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatBalance } from '../bankWords.ts'
import { MovementAmount, MovementLine, type MovementRows } from './movementParts.tsx'
import { referenceOf } from './movementRules.ts'

/** Kept as it is when a further page arrives. */
const Entry = memo(({ movement, onOpen }: { movement: BankMovement } & Pick<MovementRows, 'onOpen'>) => {
  const { banco, cuenta, moneda, empresa, referencia } = movement
  return (
    <MovementLine onOpen={() => onOpen(movement)} className="wrap-anywhere grid gap-0.5">
      <span className="flex items-baseline justify-between gap-3">
        <span className="font-semibold">{movement.descripcion}</span>
        <MovementAmount movement={movement} debitClassName="text-bad" />
      </span>
      <span className="text-caption text-muted *:block">
        <span>{joinFacts(formatDate(movement.fecha), banco, cuenta, moneda)}</span>
        {empresa && <span>{empresa}</span>}
        {referencia && <span>{referenceOf(movement)}</span>}
        <span>Saldo informado: {formatBalance(movement.saldo, moneda, 'No informado')}</span>
      </span>
    </MovementLine>
  )
})

/** Where the table's columns have no room. The browser skips the entries that are out of sight. */
export const MovementsList = memo(({ movements, onOpen }: MovementRows) => (
  <ul aria-label="Movimientos bancarios" className="*:[contain-intrinsic-size:auto_7.5rem] *:[content-visibility:auto]">
    {movements.map((movement, position) => (
      <Entry key={position} movement={movement} onOpen={onOpen} />
    ))}
  </ul>
))
