/*
 * Collects a page's events in memory and posts them in JSON batches. `queue` adds an event and
 * starts a timer, and `flush` sends what is pending. The methods share `pending`, `timer` and
 * `page`. `beginPage` must run first, because events and batches take their path from `page`.
 * Consent is checked when an event is queued and again when it is sent. A failed request is
 * dropped without a retry.
 */
import { readCampaignTag } from './cookies.ts'
import { parseUrl } from './siteHosts.ts'

const SEND_DELAY_MS = 500
const MAX_PENDING_EVENTS = 16
const MAX_EVENTS_IN_BATCH = 32
const SCROLL_MARKS = [25, 50, 75, 100]

type EventKind = 'pageview' | 'click' | 'form_start' | 'form_attempt' | 'form_error' | 'scroll' | 'engagement'
type MeasuredEvent = { id: string; kind: EventKind; action: string; value: number; path: string; at: number }

export type Batch = {
  path: string
  referrer: string
  source: string
  medium: string
  test: boolean
  essential: boolean
  events: MeasuredEvent[]
}

/** Returns a random UUID. `crypto.randomUUID` is missing on pages without a secure connection. */
function randomId(): string {
  const digits = [...crypto.getRandomValues(new Uint8Array(32))].map((byte) => byte % 16)
  // Digit 12 is the UUID's version, and digit 16 its variant, which must be 8, 9, a or b. A random
  // 7 there becomes 8 + 7 % 4 = 11, which is written as b.
  digits[12] = 4
  digits[16] = 8 + ((digits[16] ?? 0) % 4)
  return digits
    .map((digit) => digit.toString(16))
    .join('')
    .replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')
}

const currentTimeIfVisible = () => (document.visibilityState === 'visible' ? Date.now() : 0)

function sendBatch(batch: Batch) {
  // With `keepalive`, the request can outlive the page, which matters for the events sent on
  // `pagehide`.
  fetch('/__metrics/event', {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    credentials: 'same-origin',
    referrerPolicy: 'no-referrer',
    keepalive: true,
    body: JSON.stringify(batch),
  }).catch(() => {})
}

/** Collects the page's events and sends them. Without the visitor's consent, only page views are collected. */
export function createMeasurement(mayTrack: () => boolean, isTest: boolean) {
  let pending: MeasuredEvent[] = []
  let timer: number | undefined
  let page = { id: '', path: '', marks: new Set<number>(), visibleSince: 0 }

  function flush() {
    clearTimeout(timer)
    timer = undefined
    // The visitor may have withdrawn the consent since the events were collected.
    if (!mayTrack()) pending = pending.filter(({ kind }) => kind === 'pageview')
    if (!pending.length) return
    sendBatch({
      path: page.path,
      referrer: parseUrl(document.referrer)?.origin ?? '',
      source: readCampaignTag('source'),
      medium: readCampaignTag('medium'),
      test: isTest,
      essential: !mayTrack(),
      events: pending.splice(0, MAX_EVENTS_IN_BATCH),
    })
  }

  function queue(kind: EventKind, { action = 'other', value = 0, id = randomId() } = {}) {
    if (kind !== 'pageview' && !mayTrack()) return
    pending.push({ id, kind, action, value, path: page.path, at: Date.now() })
    // The 16th pending event is sent at once with the others. Otherwise the first event's timer
    // stays, so later events do not postpone the sending.
    if (pending.length >= MAX_PENDING_EVENTS) flush()
    else timer ??= window.setTimeout(flush, SEND_DELAY_MS)
  }

  /** Records how long the page was visible, and sends all events. */
  function sendVisibleTime() {
    // A `visibleSince` of 0 means that the page was hidden, so no time is reported. The next line
    // restarts the count, so that no interval is reported twice.
    const visibleMs = page.visibleSince && Date.now() - page.visibleSince
    page.visibleSince = currentTimeIfVisible()
    if (visibleMs > 0) queue('engagement', { value: visibleMs })
    flush()
  }

  return {
    flush,
    queue,
    sendVisibleTime,
    sendNow(kind: EventKind) {
      queue(kind)
      flush()
    },
    beginPage() {
      if (page.path === location.pathname) return
      // This must run before `page` is replaced, so that the remaining events are sent with the
      // old path.
      if (page.id) sendVisibleTime()
      page = { id: randomId(), path: location.pathname, marks: new Set(), visibleSince: currentTimeIfVisible() }
      queue('pageview', { id: page.id })
    },
    /**
     * Call this after the visitor has accepted or declined the measurement. Sends the current page view again, and
     * restarts the visible time.
     */
    repeatPageView({ dropPending }: { dropPending: boolean }) {
      if (dropPending) pending = []
      page.visibleSince = currentTimeIfVisible()
      // The repeated page view keeps the id of the first one.
      queue('pageview', { id: page.id })
      flush()
    },
    restartVisibleTime() {
      page.visibleSince = Date.now()
    },
    recordScrollDepth() {
      const scrollable = document.documentElement.scrollHeight - innerHeight
      if (!mayTrack() || scrollable <= 0) return
      // With 2000 pixels to scroll, a `scrollY` of 1040 gives 52, which records the marks 25 and
      // 50. Each mark counts once until `beginPage` creates a new set.
      const depth = Math.round((scrollY / scrollable) * 100)
      for (const mark of SCROLL_MARKS.filter((mark) => mark <= depth && !page.marks.has(mark))) {
        page.marks.add(mark)
        queue('scroll', { value: mark })
      }
    },
  }
}

export type Measurement = ReturnType<typeof createMeasurement>
