import { DAY_MS } from '#locale/calendar.ts'
import type { User } from '../../accounts.ts'
import { type Demo, rejectRequest } from '../../demo.ts'
import { sendMail } from '../../mailbox.ts'
import { endSessions } from '../../sessions.ts'
import { admit } from './signIn.ts'
import { createTickets } from './tickets.ts'
import { checkedPassword, findUser, teamMember, textFields } from './users.ts'

export function installPasswordResets(demo: Demo) {
  const resets = createTickets<User>(demo, DAY_MS)
  const holder = (token: string) => resets.find(token) ?? rejectRequest(404, 'Este link ya se usó o venció.')

  demo.openApi.post('/auth/forgot-password', async (c) => {
    const user = findUser(demo, (await textFields(c, 'username')).username)
    if (user) {
      sendMail(demo, {
        to: user.username,
        subject: 'Elegí una contraseña nueva',
        text: 'El enlace vale por 24 horas. Si no lo pediste, tu contraseña sigue siendo la misma.',
        link: `/reset/${resets.issue(user)}`,
      })
    }
    return c.json({ ok: true })
  })

  demo.api.post('/auth/resets', async (c) => {
    const user = teamMember(demo, c, (await textFields(c, 'username')).username)
    return c.json({ token: resets.issue(user) })
  })

  demo.openApi.get('/auth/reset/:token', (c) => c.json({ username: holder(c.req.param('token')).username }))

  demo.openApi.post('/auth/reset/:token', async (c) => {
    const { password } = await textFields(c, 'password')
    const user = holder(c.req.param('token'))
    user.password = checkedPassword(password)
    // The link has reached the user's address, so the address is confirmed too.
    user.unverified = false
    resets.revoke(user)
    endSessions(demo, user)
    return admit(demo, c, user)
  })
}
