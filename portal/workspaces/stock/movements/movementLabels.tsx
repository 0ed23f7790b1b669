/*
 * Turns a stock movement into display text: a quantity with its sign, and a coloured pill with its
 * type.
 */
import { Pill } from '#core/ui/Pill.tsx'
import { formatQuantity } from '../../shared/figures.ts'
import type { StockMovement } from '../../shared/inventory/records.ts'

/** The labels of the movement types. Types that this version does not know have none. */
export const MOVEMENT_TYPE_LABELS: Record<StockMovement['tipo'], string | undefined> = {
  entrada: 'Entrada',
  salida: 'Salida',
  ajuste: 'Ajuste',
  transferencia_salida: 'Transferencia (salida)',
  transferencia_entrada: 'Transferencia (entrada)',
}

/**
 * Only a quantity above zero gets a plus. Zero and negative quantities go to `formatQuantity`
 * without a prefix.
 */
export const formatSignedQuantity = ({ cantidad }: StockMovement) =>
  `${cantidad > 0 ? '+' : ''}${formatQuantity(cantidad)}`

export function MovementPill({ movement: { tipo, cantidad } }: { movement: StockMovement }) {
  const label = MOVEMENT_TYPE_LABELS[tipo]
  // The tone follows the sign and not the type, so an `ajuste` of -2 is 'bad' and one of 2 is
  // 'ok'. A type without a label renders no pill.
  return label && <Pill tone={cantidad < 0 ? 'bad' : 'ok'}>{label}</Pill>
}
