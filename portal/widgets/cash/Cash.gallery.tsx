import { AccountsWidget } from './AccountsWidget.tsx'
import { ACCOUNTS, PROJECTION, WITHOUT_BALANCE } from './cash.fixture.ts'
import { TreasuryProjection } from './TreasuryProjection.tsx'

export const RunsOut = () => <TreasuryProjection payload={PROJECTION} />
export const WithoutBalance = () => <TreasuryProjection payload={WITHOUT_BALANCE} />
export const AccountsInEveryState = () => <AccountsWidget payload={ACCOUNTS} />
export const NoAccounts = () => <AccountsWidget payload={{}} />
