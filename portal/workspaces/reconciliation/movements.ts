import { asList, asNumber, asText, isRecord } from '#base/values.ts'
import type {
  GroupMember,
  IdsBySide,
  ReconciliationGroup,
  ReconciliationMovement,
  Side,
} from '#core/api/bankAccountingRecords.ts'
import { formatCents, MISSING } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'

export type Movements = readonly ReconciliationMovement[]
export type SideLabels = Record<Side, string>

/**
 * The two sides of a reconciliation, A and B. In a sales run, they are receipts and sales. In a settlement run, they
 * are settlements and bank deposits.
 */
export const SIDES = ['banco', 'contabilidad'] as const
const STATES: unknown[] = ['pendiente', 'propuesto', 'confirmado']

export function isReconciliationMovement(value: unknown): value is ReconciliationMovement {
  return (
    isRecord(value) &&
    [value.id, value.fecha, value.concepto].every((field) => typeof field === 'string') &&
    [value.grupo, value.cuenta, value.moneda].every((field) => field === null || typeof field === 'string') &&
    SIDES.some((side) => side === value.lado) &&
    STATES.includes(value.estado) &&
    Number.isFinite(value.importe) &&
    Number.isSafeInteger(value.importe_centavos) &&
    (value.saldo === null || Number.isFinite(value.saldo))
  )
}

/**
 * Converts a group member to a movement. A missing amount becomes NaN, never 0, so that it is shown as missing and no
 * total is calculated.
 */
export function normaliseGroupMovement(member: GroupMember, lado: Side): ReconciliationMovement {
  const importe = asNumber(member.importe) ?? Number.NaN
  return {
    ...member,
    lado,
    importe,
    importe_centavos: member.importe_centavos ?? Math.round(importe * 100),
    cuenta: asText(member.cuenta) || null,
    moneda: asText(member.moneda) || null,
    saldo: asNumber(member.saldo) ?? null,
    grupo: member.grupo ?? null,
    estado: 'confirmado',
  }
}

export const movementsInGroup = (group: ReconciliationGroup) =>
  SIDES.flatMap((side) =>
    asList(group[side])
      .filter(isRecord)
      .map((member) => normaliseGroupMovement(member as GroupMember, side)),
  )

export const worktableRowKey = ({ lado, id }: ReconciliationMovement) => `${lado}:${id}`
export const movementKeys = (rows: Movements) => new Set(rows.map(worktableRowKey))

export function removeMovements(list: Movements, rows: Movements): Movements {
  const removedKeys = movementKeys(rows)
  return list.filter((row) => !removedKeys.has(worktableRowKey(row)))
}

export const addMovements = (list: Movements, rows: Movements): Movements => [...removeMovements(list, rows), ...rows]

export function toggleMovement(list: Movements, row: ReconciliationMovement): Movements {
  const rest = list.filter(({ id, lado }) => id !== row.id || lado !== row.lado)
  return rest.length < list.length ? rest : [...list, row]
}

export function idsBySide(rows: Movements): IdsBySide {
  const idsOf = (side: Side) => rows.filter(({ lado }) => lado === side).map(({ id }) => id)
  return { a: idsOf('banco'), b: idsOf('contabilidad') }
}

/** Returns the currency code. Some sources contain "$" or "pesos" instead, which is treated as no currency. */
const parseCurrencyCode = (written: string | null) => written?.toUpperCase().match(/^[A-Z]{3}$/)?.[0]

export const parseCurrencyCodes = (written: Iterable<string | null>) => [
  ...new Set([...new Set(written)].flatMap((word) => parseCurrencyCode(word) ?? [])),
]

export const currenciesOf = (rows: Movements) => parseCurrencyCodes(rows.map(({ moneda }) => moneda))

/**
 * Returns the currency of the rows, or undefined if they have several or none. Sums are then formatted in the currency
 * of the user's region.
 */
export function sharedCurrency(rows: Movements) {
  const [only, another] = currenciesOf(rows)
  return another ? undefined : only
}

export const formatMovementAmount = (cents: Cents, { moneda }: ReconciliationMovement) =>
  formatCents(cents, parseCurrencyCode(moneda))
export const formatCredit = (row: ReconciliationMovement) =>
  row.importe_centavos > 0 ? formatMovementAmount(row.importe_centavos, row) : MISSING
export const formatDebit = (row: ReconciliationMovement) =>
  row.importe_centavos < 0 ? formatMovementAmount(-row.importe_centavos, row) : MISSING
