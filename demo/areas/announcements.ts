import { randomUUID } from 'node:crypto'
import type { Announcement } from '#core/api/organizations.ts'
import type { User } from '../accounts.ts'
import { type Demo, refuse, stateOf } from '../demo.ts'

const readBy = stateOf((_: User) => new Set<string>())

/** There are none at the start. POST `/__demo/announcements` with a `title` and a `body` publishes one to everybody. */
export default function announcements(demo: Demo) {
  const published: Announcement[] = []

  demo.site.post('/__demo/announcements', async (c) => {
    published.push({ ...(await c.req.json<Announcement>()), id: randomUUID() })
    return c.json({ ok: true })
  })

  demo.api.get('/announcements', (c) => {
    const read = readBy(c.var.session.user, demo)
    return c.json({ announcements: published.filter(({ id }) => !read.has(id)) })
  })

  demo.api.post('/announcements/:id/read', (c) => {
    const { id } =
      published.find((known) => known.id === c.req.param('id')) ?? refuse(404, 'No encontramos ese anuncio.')
    readBy(c.var.session.user, demo).add(id)
    return c.json({ ok: true })
  })
}
