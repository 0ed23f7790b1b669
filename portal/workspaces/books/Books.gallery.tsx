import { LONG_NAME } from '#kit/samples.fixture.ts'
import { ACCOUNTS, DRAFT, LEDGER, POSTED, STATEMENTS, TRIAL_BALANCE } from './books.fixture.ts'
import { ChartTable } from './chart/ChartTable.tsx'
import { EntriesTable } from './entries/EntriesTable.tsx'
import { EntryView } from './entries/JournalEntryDetail.tsx'
import { LedgerView } from './reports/LedgerView.tsx'
import { StatementsView } from './reports/StatementsView.tsx'
import { TrialBalanceTable } from './reports/TrialBalanceTable.tsx'

const ignoreClick = () => {}

export const Entries = () => (
  <EntriesTable entries={[DRAFT, { ...POSTED, id: 'a2', tipo: 'automatico', glosa: LONG_NAME }]} onOpen={ignoreClick} />
)
export const VoidedEntry = () => (
  <EntryView entry={{ ...POSTED, estado: 'anulado', reversadoPor: 'a2' }} onAbrirOtro={ignoreClick} />
)
export const Chart = () => <ChartTable accounts={ACCOUNTS} onOpen={ignoreClick} />
export const Ledger = () => <LedgerView ledger={LEDGER} movements={LEDGER.filas} onOpen={ignoreClick} />
export const LedgerWithoutMovements = () => <LedgerView ledger={LEDGER} movements={[]} onOpen={ignoreClick} />
export const TrialBalance = () => (
  <TrialBalanceTable report={TRIAL_BALANCE} rows={TRIAL_BALANCE.filas} onOpen={ignoreClick} />
)
export const StatementsWithALoss = () => (
  <div className="@container">
    <StatementsView report={STATEMENTS} />
  </div>
)
