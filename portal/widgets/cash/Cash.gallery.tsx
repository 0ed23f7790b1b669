import { AccountsWidget } from './AccountsWidget.tsx'
import { ACCOUNTS, PROJECTION, WITHOUT_BALANCE } from './cash.fixture.ts'
import { TreasuryProjection } from './TreasuryProjection.tsx'

export const RunsOut = () => <TreasuryProjection d={PROJECTION} />
export const WithoutBalance = () => <TreasuryProjection d={WITHOUT_BALANCE} />
export const AccountsInEveryState = () => <AccountsWidget d={ACCOUNTS} />
export const NoAccounts = () => <AccountsWidget d={{}} />
