import { streamSSE } from 'hono/streaming'
import type { Organization, User } from '../accounts.ts'
import { type Demo, statePerOwner } from '../demo.ts'

const MAX_KEPT_EVENTS = 200

type Message = { id: string; data: string; exceptUser?: User }

const liveOf = statePerOwner((_: Organization) => ({
  recent: [] as Message[],
  listeners: new Set<(message: Message) => void>(),
}))

export default function addLiveEventRoutes(demo: Demo) {
  let lastId = 0

  demo.events.on('live', (organization, event, exceptUser) => {
    // Take the ids from the real clock, so that they keep rising after a restart. If they began at 1 again, a browser
    // that still has a cursor from the earlier server would miss the new events.
    lastId = Math.max(lastId + 1, Date.now())
    const message = { id: String(lastId), data: JSON.stringify(event), exceptUser }
    const live = liveOf(organization, demo)
    live.recent = [...live.recent, message].slice(-MAX_KEPT_EVENTS)
    for (const listener of live.listeners) listener(message)
  })

  demo.api.get('/events', (c) => {
    const live = liveOf(c.var.session.organization, demo)
    const cursor = Number(c.req.query('cursor')) || 0
    return streamSSE(c, async (stream) => {
      const { promise: ended, resolve: end } = Promise.withResolvers<void>()
      function send({ exceptUser, ...message }: Message) {
        if (exceptUser !== c.var.session.user) void stream.writeSSE(message)
      }
      stream.onAbort(end)
      demo.events.once('close', end)
      void stream.write(': open\n\n')
      live.recent.filter(({ id }) => Number(id) > cursor).forEach(send)
      live.listeners.add(send)
      await ended
      live.listeners.delete(send)
      demo.events.off('close', end)
    })
  })
}
