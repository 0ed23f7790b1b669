import { EventEmitter } from 'node:events'
import type { HttpBindings } from '@hono/node-server'
import { type Context, Hono } from 'hono'
import { HTTPException } from 'hono/http-exception'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import { businessToday } from '#locale/calendar.ts'
import { type Organization, type Session, sampleAccounts, type User } from './accounts.ts'

export type DemoOptions = {
  /** Starts without any account. */
  empty?: boolean
  /** A day as `YYYY-MM-DD`. The server's clock starts in the afternoon of this day. */
  today?: string
  /** Scales every delay that simulates work. With 0, the server responds at once. */
  pace?: number
  /** For performance tests: a sample company four times the size, with 5,000 products and two years of card sales. */
  large?: boolean
}

export type DemoEnv = { Bindings: HttpBindings; Variables: { session: Session } }
export type DemoContext = Context<DemoEnv>

/**
 * Events that one area sends to the others. `live` is also sent on the live event streams of the organization's users,
 * but not to `exceptUser`.
 */
type DemoEvents = {
  live: [Organization, event: { tipo: string; ref?: string; mensaje?: string }, exceptUser?: User]
  close: []
}

export function createDemo({ empty, today, pace = 1, large = false }: DemoOptions) {
  const offset = today ? Date.parse(`${today}T18:30:00-03:00`) - Date.now() : 0
  const now = () => Date.now() + offset
  return {
    /** Routes under `/api` that need a session, which they read from `c.var.session`. */
    api: new Hono<DemoEnv>(),
    /** Routes under `/api` that need no session. */
    openApi: new Hono<DemoEnv>(),
    /** Routes outside `/api`: pages of the web site and the controls under `/__demo`. */
    site: new Hono<DemoEnv>(),
    ...(empty ? { organizations: [] as Organization[], users: [] as User[] } : sampleAccounts()),
    sessions: new Map<string, Session>(),
    events: new EventEmitter<DemoEvents>().setMaxListeners(0),
    pace,
    large,
    now,
    /** Returns the current time, or the time in `fromNow` milliseconds, in the format of the responses. */
    timestamp: (fromNow = 0) => new Date(now() + fromNow).toISOString(),
    today: () => businessToday(now()),
  }
}

export type Demo = ReturnType<typeof createDemo>

/**
 * Returns a function that returns the data of an owner: an organization, a user or the server. `create` creates the
 * data on first use.
 */
export function statePerOwner<Owner extends object, State>(create: (owner: Owner, demo: Demo) => State) {
  const states = new WeakMap<Owner, State>()
  return (owner: Owner, demo: Demo): State => {
    if (!states.has(owner)) states.set(owner, create(owner, demo))
    return states.get(owner) as State
  }
}

/** Ends the request with an error response. */
export function rejectRequest(status: ContentfulStatusCode, message: string): never {
  throw new HTTPException(status, { message })
}
