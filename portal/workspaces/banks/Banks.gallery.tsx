import type { BanksData } from '#core/api/bankRecords.ts'
import { LONG_NAME } from '#kit/samples.fixture.ts'
import { BanksPage } from './BanksPage.tsx'
import { DOLLARS, REPORT, sampleBankAccount, sampleBankMovement } from './banks.fixture.ts'

const BanksPreview = (changes: Partial<BanksData>) => (
  <div className="@container">
    <BanksPage preview initialData={{ ...REPORT, ...changes }} />
  </div>
)

export const ThreeAccounts = () => <BanksPreview />

export const AccountWithoutMovements = () => (
  <BanksPreview cuentas={REPORT.cuentas.slice(1, 2)} totales={[DOLLARS]} movimientos={[]} cantidad={0} impuestos={[]} />
)

export const ThirtyAccounts = () => (
  <BanksPreview
    cuentas={Array.from({ length: 30 }, (_, index) =>
      sampleBankAccount(
        `${index}`,
        (index - 2) * 987_654_321,
        index % 3 ? {} : { banco: LONG_NAME, plataforma: 'otro' },
      ),
    )}
    movimientos={[sampleBankMovement(LONG_NAME, -98_765_432_100, { banco: LONG_NAME, empresa: LONG_NAME })]}
  />
)

export const NoAccounts = () => <BanksPreview cuentas={[]} bancos={[]} />
