import type { BankMovement, BanksData } from '#core/api/bankRecords.ts'
import type { BankMatch } from '#core/api/invoicing/listRecords.ts'
import type { BankFilters } from '../page/bankFilters.ts'

export type Direction = 'all' | 'in' | 'out'

const signOfAmount = ({ importe }: BankMovement) => Math.sign(importe ?? 0)

/** Returns the movements in one direction. A movement without an amount belongs to neither. */
export const filterByDirection = (movements: readonly BankMovement[], direction: Direction) =>
  direction === 'all'
    ? movements
    : movements.filter((movement) => signOfAmount(movement) === (direction === 'in' ? 1 : -1))

export const referenceLabel = ({ referencia }: BankMovement) => referencia && `Ref. ${referencia}`

/**
 * Returns the filters that show only this movement's account. Two companies may use the same account name, so the
 * company is compared too.
 */
export function filtersForSameAccount(movement: BankMovement, { cuentas, bancos }: BanksData): BankFilters {
  const { moneda } = movement
  const named = cuentas.filter(
    (one) => one.banco === movement.banco && one.cuenta === movement.cuenta && one.moneda === moneda,
  )
  const account = named.find(({ empresa }) => empresa === movement.empresa) ?? named[0]
  const banco = (account ?? bancos.find(({ nombre }) => nombre === movement.banco))?.plataforma
  return { ...(banco && { banco }), cuenta: account?.key ?? '', moneda }
}

const isPossibleMatch = (match: BankMatch, { fecha, importe, moneda }: BankMovement) =>
  match.movementDate === fecha && match.amountCents === importe && match.currency === moneda

const hasSameDescription = (match: BankMatch, movement: BankMovement) =>
  isPossibleMatch(match, movement) && match.description === movement.descripcion

/**
 * Returns the invoice match to suggest for a movement. If two customers paid the same amount on the same day, the
 * description decides. A match that describes another movement is never suggested.
 */
export function findInvoiceMatch(
  movement: BankMovement,
  pending: readonly BankMatch[],
  otherMovements: readonly BankMovement[],
) {
  if (signOfAmount(movement) <= 0) return undefined
  return (
    pending.find((match) => hasSameDescription(match, movement)) ??
    pending.find(
      (match) => isPossibleMatch(match, movement) && !otherMovements.some((other) => hasSameDescription(match, other)),
    )
  )
}
