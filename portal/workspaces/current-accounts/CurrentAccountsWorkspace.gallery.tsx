import { sampleAccount, sampleAccountsData } from './accounts.fixture.ts'
import { AGING_BUCKETS } from './agingBuckets.ts'
import { CurrentAccountsWorkspace } from './CurrentAccountsWorkspace.tsx'

const EVERY_AGE = sampleAccountsData([
  ...AGING_BUCKETS.map(({ key }, at) => sampleAccount(`Almacén ${at + 1}`, { tramo: key })),
  sampleAccount('Cooperativa de Provisión de Obras y Servicios Públicos del Valle Inferior Limitada', {
    saldo: 0,
    vencido: 0,
    tramo: null,
    cuit: null,
  }),
])
const NO_MATCH = sampleAccountsData([])

export const DebtsOfEveryAge = () => <CurrentAccountsWorkspace preview d={EVERY_AGE} />
export const NoMatchingAccounts = () => <CurrentAccountsWorkspace preview d={NO_MATCH} />
export const MissingAccountsData = () => <CurrentAccountsWorkspace preview />
