import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { AccessRequestsCard } from './AccessRequestsCard.tsx'
import { AnnouncementEditor } from './announcements/AnnouncementEditor.tsx'
import { UsageLimitsCard } from './limits/UsageLimitsCard.tsx'
import { ServiceEmailCard } from './mail/ServiceEmailCard.tsx'
import { SharedInboxesCard } from './mail/SharedInboxesCard.tsx'
import { SystemAdminsCard } from './SystemAdminsCard.tsx'
import { UsageStatsCard } from './usage/UsageStatsCard.tsx'

const CARDS = Object.entries({
  SystemAdminsCard,
  SharedInboxesCard,
  ServiceEmailCard,
  AccessRequestsCard,
  UsageStatsCard,
  UsageLimitsCard,
  AnnouncementEditor,
})

export function SystemPane() {
  return (
    <div lang="es" className="@container flex flex-col gap-4">
      {CARDS.map(([name, Card]) => (
        <ErrorBoundary key={name}>
          <Card />
        </ErrorBoundary>
      ))}
    </div>
  )
}
