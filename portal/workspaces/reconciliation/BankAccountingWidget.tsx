import { useCurrentUser } from '#core/session.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { FailedState, STANDALONE_CARD_IF_FLAT } from '#kit/loading/ScreenState.tsx'
import { BankAccountingShell, type ShellProps } from './BankAccountingShell.tsx'

const failure = () => (
  <FailedState
    message="No pudimos mostrar la conciliación. "
    retryLabel="Volver a intentar"
    onRetry={() => location.reload()}
    className={STANDALONE_CARD_IF_FLAT}
  />
)

export function BankAccountingWidget(props: ShellProps) {
  // The run that was chosen in one company is none of another's.
  const company = useCurrentUser()?.empresa ?? ''
  return (
    <ErrorBoundary key={company} fallback={failure}>
      <BankAccountingShell {...props} />
    </ErrorBoundary>
  )
}
