import type { AuthSession } from '#core/api/accountRecords.ts'
import { DAY_MS } from '#locale/calendar.ts'
import { type Demo, rejectRequest } from '../../demo.ts'
import { addSession, endSessions, sessionsOf } from '../../sessions.ts'
import { findUser } from './users.ts'

/** The sample administrator is also signed in on a computer that she will not recognize, and on her phone. */
const SAMPLE_DEVICES = [
  { ua: 'Mozilla/5.0 (X11; Linux x86_64; rv:128.0) Gecko/20100101 Firefox/128.0', ip: '203.0.113.77', days: 1.6 },
  { ua: 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_1 like Mac OS X) Safari/604.1', ip: '198.51.100.24', days: 12.2 },
]

export function addDeviceRoutes(demo: Demo) {
  const owner = findUser(demo, 'admin@demo.test')
  for (const { days, ...device } of SAMPLE_DEVICES)
    if (owner) addSession(demo, owner, device, demo.now() - days * DAY_MS)

  demo.api.get('/auth/sessions', (c) => {
    const listed = sessionsOf(demo, c.var.session.user).flatMap((session) =>
      session.device ? { ...session.device, current: session === c.var.session } : [],
    )
    return c.json<AuthSession[]>(listed.sort((a, b) => b.created_at.localeCompare(a.created_at)))
  })

  demo.api.delete('/auth/sessions/others', (c) => {
    endSessions(demo, c.var.session.user, c.var.session)
    return c.json({ ok: true })
  })

  demo.api.delete('/auth/sessions/:id', (c) => {
    const session = sessionsOf(demo, c.var.session.user).find(({ device }) => device?.id === c.req.param('id'))
    demo.sessions.delete(session?.id ?? rejectRequest(404, 'Esa sesión ya estaba cerrada.'))
    return c.json({ ok: true })
  })
}
