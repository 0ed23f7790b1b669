import { LONG_NAME } from '#kit/samples.fixture.ts'
import { DraftList } from './list/DraftList.tsx'
import { FeedRow } from './list/InvoiceFeed.tsx'
import { BOUNCED, REMINDER, SENT, STATUS } from './mail.fixture.ts'
import { ReadingView } from './reading/ReadingView.tsx'
import { useDraftActions } from './reading/useDraftActions.ts'

const nothing = () => {}
const DRAFTS = [
  REMINDER,
  SENT,
  { ...REMINDER, id: 'd3', provider: 'microsoft', to: [], subject: LONG_NAME, body: LONG_NAME.repeat(4) },
  { ...SENT, id: 'd4', state: 'review', error: 'Tu proveedor no confirmó el envío.' },
]

export const List = () => (
  <div className="max-w-90">
    <DraftList drafts={DRAFTS} selectedId="d2" onOpen={nothing} />
  </div>
)

export function Reading() {
  const actions = useDraftActions(nothing)
  return (
    <div className="grid gap-12">
      {DRAFTS.map((draft) => (
        <ReadingView key={draft.id} draft={draft} status={STATUS} actions={actions} onCompose={nothing} />
      ))}
    </div>
  )
}

export const Feed = () => (
  <ul className="@container divide-y">
    <FeedRow entry={BOUNCED} />
    <FeedRow entry={{ ...BOUNCED, state: 'sent', deliveryStatus: 'delivered', customerName: LONG_NAME }} />
    <FeedRow entry={{ ...BOUNCED, state: 'failed', cc: ['jefa@sur.test'], error: 'La casilla está llena.' }} />
  </ul>
)
