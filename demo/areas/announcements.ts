import { randomUUID } from 'node:crypto'
import { asNumber, asText } from '#base/values.ts'
import type { EditedAnnouncement } from '#core/api/systemRecords.ts'
import type { User } from '../accounts.ts'
import { type Demo, rejectRequest, statePerOwner } from '../demo.ts'
import { findById, parseBody } from '../routes/requestValues.ts'
import { requireSystemAdminSession } from './accounts/users.ts'

const seenAnnouncementIdsOf = statePerOwner((_: User) => new Set<string>())

function parseAnnouncement(demo: Demo, sent: Record<string, unknown>): Omit<EditedAnnouncement, 'id'> {
  const [starts, ends] = [asNumber(sent.starts) ?? null, asNumber(sent.ends) ?? null]
  if (starts !== null && ends !== null && ends <= starts)
    rejectRequest(400, 'El anuncio tiene que terminar después de empezar.')
  const audience = () => findById(demo.organizations, sent.org, 'esa empresa')
  return {
    title: asText(sent.title).trim() || rejectRequest(400, 'Escribí el título del anuncio.'),
    body: asText(sent.body).trim() || rejectRequest(400, 'Escribí el mensaje del anuncio.'),
    example: asText(sent.example).trim(),
    label: asText(sent.label).trim(),
    href: asText(sent.href) || '/',
    published: sent.published === true,
    starts,
    ends,
    org: sent.org == null ? null : audience().id,
  }
}

export default function addAnnouncementRoutes(demo: Demo) {
  const saved = new Map<string, EditedAnnouncement>()
  const findAnnouncement = (id: string) => saved.get(id) ?? rejectRequest(404, 'No encontramos ese anuncio.')

  demo.api.get('/system/announcements', (c) => {
    requireSystemAdminSession(c)
    return c.json({ announcements: [...saved.values()].reverse() })
  })

  demo.api.put('/system/announcements', async (c) => {
    requireSystemAdminSession(c)
    const sent = await parseBody(c)
    const id = sent.id ? findAnnouncement(asText(sent.id)).id : randomUUID()
    saved.set(id, { ...parseAnnouncement(demo, sent), id })
    return c.json(findAnnouncement(id))
  })

  demo.api.get('/announcements', (c) => {
    const { user, organization } = c.var.session
    const now = demo.now()
    const currentAnnouncements = [...saved.values()]
      .filter(({ id, published }) => published && !seenAnnouncementIdsOf(user, demo).has(id))
      .filter(({ org }) => org === null || org === organization.id)
      .filter(({ starts, ends }) => (starts === null || starts <= now) && (ends === null || now < ends))
    return c.json({ announcements: currentAnnouncements })
  })

  demo.api.post('/announcements/:id/read', (c) => {
    seenAnnouncementIdsOf(c.var.session.user, demo).add(findAnnouncement(c.req.param('id')).id)
    return c.json({ ok: true })
  })
}
