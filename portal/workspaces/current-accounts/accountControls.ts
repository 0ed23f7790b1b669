import type {
  AccountSide,
  AccountStatus,
  AgingKey,
  CurrentAccountRow,
  CurrentAccountsWorkspaceData,
} from '#core/api/currentAccountRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import type { Sort } from '#workspaces/shared/analytics/tables/sorting.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'current-accounts-workspace' | 'current-account-statement'> {}
}

export const FRESH_MS = 15_000

export type AccountControls = {
  side: AccountSide
  /** If undefined, the server chooses the currency. */
  currency?: string
  status: AccountStatus
  bucket: AgingKey | 'todos'
  sort: Sort
  typed: string
  /** The `accountKey` of the open row. */
  open?: string
}

export const accountKey = ({ tipo, id, moneda }: CurrentAccountRow) => [tipo, id, moneda].join('|')

/** Returns the controls after a switch between customers and suppliers. Only the sort order and the search are kept. */
export const controlsForSide = (side: AccountSide) =>
  ({ side, currency: undefined, status: 'todos', bucket: 'todos', open: undefined }) as const

export const initialAccountControls = (payload?: CurrentAccountsWorkspaceData): AccountControls => ({
  ...controlsForSide(payload?.tipo ?? 'clientes'),
  currency: payload?.moneda_activa,
  sort: { key: 'saldo', dir: 'desc' },
  typed: '',
})

export const buildAccountsQuery = ({ side, currency, status, bucket, sort }: AccountControls, search = '') => ({
  tipo: side,
  moneda: currency,
  estado: status,
  tramo: bucket,
  orden: sort.key,
  dir: sort.dir,
  buscar: search,
})
