import { LONG_NAME } from '#kit/samples.fixture.ts'
import { DraftList } from './list/DraftList.tsx'
import { FeedRow } from './list/InvoiceFeed.tsx'
import { BOUNCED, REMINDER, SENT, STATUS } from './mail.fixture.ts'
import { MailReadingView } from './reading/MailReadingView.tsx'
import { useDraftActions } from './reading/useDraftActions.ts'

const doNothing = () => {}
const DRAFTS = [
  REMINDER,
  SENT,
  { ...REMINDER, id: 'd3', provider: 'microsoft', to: [], subject: LONG_NAME, body: LONG_NAME.repeat(4) },
  { ...SENT, id: 'd4', state: 'review', error: 'Tu proveedor no confirmó el envío.' },
]

export const ListOfDrafts = () => (
  <div className="max-w-90">
    <DraftList drafts={DRAFTS} selectedId="d2" onOpen={doNothing} />
  </div>
)

export function OpenedMails() {
  const actions = useDraftActions(doNothing)
  return (
    <div className="grid gap-12">
      {DRAFTS.map((draft) => (
        <MailReadingView key={draft.id} draft={draft} status={STATUS} actions={actions} onCompose={doNothing} />
      ))}
    </div>
  )
}

export const FeedOfInvoiceMails = () => (
  <ul className="@container divide-y">
    <FeedRow entry={BOUNCED} />
    <FeedRow entry={{ ...BOUNCED, state: 'sent', deliveryStatus: 'delivered', customerName: LONG_NAME }} />
    <FeedRow entry={{ ...BOUNCED, state: 'failed', cc: ['jefa@sur.test'], error: 'La casilla está llena.' }} />
  </ul>
)
