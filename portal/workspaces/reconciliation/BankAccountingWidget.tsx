import { useCurrentUser } from '#core/session.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { FailedState, STANDALONE_CARD_IF_FLAT } from '#kit/loading/ScreenState.tsx'
import { BankAccountingShell, type ShellProps } from './BankAccountingShell.tsx'

const renderFailure = () => (
  <FailedState
    message="No pudimos mostrar la conciliación. "
    retryLabel="Volver a intentar"
    onRetry={() => location.reload()}
    className={STANDALONE_CARD_IF_FLAT}
  />
)

export function BankAccountingWidget(props: ShellProps) {
  // Remount after a company switch, since the chosen run belongs to the previous company.
  const company = useCurrentUser()?.empresa ?? ''
  return (
    <ErrorBoundary key={company} fallback={renderFailure}>
      <BankAccountingShell {...props} />
    </ErrorBoundary>
  )
}
