import { LONG_NAME } from '#kit/samples.fixture.ts'
import { SUBMISSION, VIEW } from './clientPortal.fixture.ts'
import { AccountHeader } from './public/AccountHeader.tsx'
import { PaymentMeansCard } from './public/PaymentMeansCard.tsx'
import { LinkUnavailableMessage, PortalOutageMessage } from './public/PortalUnavailable.tsx'
import { StatementCard } from './public/StatementCard.tsx'
import { SubmissionCard } from './public/SubmissionCard.tsx'

export const CustomerAccount = () => (
  <div className="grid max-w-200 gap-4">
    <AccountHeader view={{ ...VIEW, contraparteNombre: LONG_NAME, saldoUsdCentavos: 348_000 }} />
    <PaymentMeansCard {...VIEW} />
    <StatementCard lines={VIEW.comprobantes} />
    <SubmissionCard token="sample" view={{ ...VIEW, enviosRecientes: [SUBMISSION] }} />
  </div>
)

export const EmptyAccountAndErrors = () => (
  <div className="grid max-w-200 gap-4">
    <StatementCard lines={[]} />
    <LinkUnavailableMessage />
    <PortalOutageMessage onRetry={() => {}} />
  </div>
)
