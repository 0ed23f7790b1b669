import type {
  AccountSide,
  AccountStatus,
  AgingKey,
  CurrentAccountRow,
  CurrentAccountsWorkspaceData,
} from '#core/api/currentAccountRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import type { Sort } from '#workspaces/shared/analytics/tables/sorting.ts'
import type { AskedAccount } from '#workspaces/shared/askedAccount.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'current-accounts-workspace' | 'current-account-statement'> {}
}

export const FRESH_MS = 15_000

export type AccountControls = {
  side: AccountSide
  /** Without one the server chooses. */
  currency?: string
  status: AccountStatus
  bucket: AgingKey | 'todos'
  sort: Sort
  typed: string
  /** The key of the open row. */
  open?: string
}

export const accountKey = ({ tipo, id, moneda }: CurrentAccountRow) => [tipo, id, moneda].join('|')

/** The other side keeps the order and the search, and nothing else. */
export const turnTo = (side: AccountSide) =>
  ({ side, currency: undefined, status: 'todos', bucket: 'todos', open: undefined }) as const

export const startOf = (d?: CurrentAccountsWorkspaceData): AccountControls => ({
  ...turnTo(d?.tipo ?? 'clientes'),
  currency: d?.moneda_activa,
  sort: { key: 'saldo', dir: 'desc' },
  typed: '',
})

/** On one customer's account, which may lie far down the list. */
export const openedOn = ({ id, name, currency }: AskedAccount): AccountControls => ({
  ...startOf(),
  currency,
  typed: name,
  open: ['clientes', id, currency].join('|'),
})

export const accountsRequest = ({ side, currency, status, bucket, sort }: AccountControls, search = '') => ({
  tipo: side,
  moneda: currency,
  estado: status,
  tramo: bucket,
  orden: sort.key,
  dir: sort.dir,
  buscar: search,
})
