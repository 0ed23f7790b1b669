import { joinWithDots } from '#base/text.ts'
import type { BankMovement, BanksData } from '#core/api/bankRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { TextButton } from '../../shared/page/TextButton.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { BankLogo } from '../BankLogo.tsx'
import { MovementAmount, MovementLine } from '../movements/movementParts.tsx'
import { referenceLabel } from '../movements/movementRules.ts'

const MAX_MOVEMENTS = 6

type Props = { report: BanksData; onShowAll: () => void; onOpen: (movement: BankMovement) => void }

export function RecentMovements({ report: { movimientos, cantidad }, onShowAll, onOpen }: Props) {
  if (!movimientos.length) return null
  return (
    <TitledCard
      title="Últimos movimientos"
      description="Mostrando los más recientes del período seleccionado"
      action={
        <TextButton onClick={onShowAll}>
          {cantidad === 1 ? 'Ver el movimiento →' : `Ver los ${formatNumber(cantidad)} movimientos →`}
        </TextButton>
      }
    >
      <ul>
        {movimientos.slice(0, MAX_MOVEMENTS).map((movement, position) => (
          <li key={position}>
            <MovementLine onOpen={() => onOpen(movement)} className="flex items-center gap-3">
              <span className="figures @max-lg:hidden text-muted">{formatDate(movement.fecha)}</span>
              <BankLogo bank={movement.banco} size={24} />
              <span className="min-w-0 grow *:block *:truncate">
                <span className="font-semibold">{movement.descripcion}</span>
                <span className="text-caption text-muted">
                  <span className="@lg:hidden">{formatDate(movement.fecha)} · </span>
                  {joinWithDots(movement.banco, movement.cuenta, referenceLabel(movement))}
                </span>
              </span>
              <MovementAmount movement={movement} />
            </MovementLine>
          </li>
        ))}
      </ul>
    </TitledCard>
  )
}
