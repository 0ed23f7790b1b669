import { DAY_MS } from '#locale/calendar.ts'
import type { User } from '../../accounts.ts'
import { type Demo, rejectRequest } from '../../demo.ts'
import { sendMail } from '../../mailbox.ts'
import { endSessions } from '../../sessions.ts'
import { continueSignIn } from './signIn.ts'
import { createUserTokenStore } from './tokenStore.ts'
import { findTeamMember, findUser, parseTextFields, validatePassword } from './users.ts'

export function addPasswordResetRoutes(demo: Demo) {
  const resets = createUserTokenStore<{ user: User }>(demo, DAY_MS)
  const userOfToken = (token: string) => resets.find(token)?.user ?? rejectRequest(404, 'Este link ya se usó o venció.')

  demo.openApi.post('/auth/forgot-password', async (c) => {
    const user = findUser(demo, (await parseTextFields(c, 'username')).username)
    if (user) {
      sendMail(demo, {
        to: user.username,
        subject: 'Elegí una contraseña nueva',
        text: 'El enlace vale por 24 horas. Si no lo pediste, tu contraseña sigue siendo la misma.',
        link: `/reset/${resets.issue({ user })}`,
      })
    }
    return c.json({ ok: true })
  })

  demo.api.post('/auth/resets', async (c) => {
    const user = findTeamMember(demo, c, (await parseTextFields(c, 'username')).username)
    return c.json({ token: resets.issue({ user }) })
  })

  demo.openApi.get('/auth/reset/:token', (c) => c.json({ username: userOfToken(c.req.param('token')).username }))

  demo.openApi.post('/auth/reset/:token', async (c) => {
    const { password } = await parseTextFields(c, 'password')
    const token = c.req.param('token')
    const user = userOfToken(token)
    user.password = validatePassword(password)
    // The link has reached the user's address, so the address is confirmed too.
    user.unverified = false
    resets.remove(token)
    endSessions(demo, user)
    return continueSignIn(demo, c, user)
  })
}
