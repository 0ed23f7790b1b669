import { account, accounts } from './accounts.fixture.ts'
import { AGING_BUCKETS } from './agingBuckets.ts'
import { CurrentAccountsWorkspace } from './CurrentAccountsWorkspace.tsx'

const EVERY_AGE = accounts([
  ...AGING_BUCKETS.map(({ key }, at) => account(`Almacén ${at + 1}`, { tramo: key })),
  account('Cooperativa de Provisión de Obras y Servicios Públicos del Valle Inferior Limitada', {
    saldo: 0,
    vencido: 0,
    tramo: null,
    cuit: null,
  }),
])
const NO_MATCH = accounts([])

export const EveryAge = () => <CurrentAccountsWorkspace preview d={EVERY_AGE} />
export const NoMatch = () => <CurrentAccountsWorkspace preview d={NO_MATCH} />
export const NoDataset = () => <CurrentAccountsWorkspace preview />
