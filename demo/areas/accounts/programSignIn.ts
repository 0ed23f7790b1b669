import { createHash } from 'node:crypto'
import { isValidSignInRequest, SIGN_IN_LIMIT_MS } from '#core/account/programs/signInRequest.ts'
import type { Session, User } from '../../accounts.ts'
import { type Demo, rejectRequest } from '../../demo.ts'
import { openSession } from '../../sessions.ts'
import { createUserTokenStore } from './tokenStore.ts'
import { parseTextFields } from './users.ts'

/** How long a program can request its session again with the same verifier, in case the first response was lost. */
const REPEAT_WINDOW_MS = 60_000

type Grant = {
  user: User
  browserSession: Session
  redirectUri: string
  opened?: { session: Session; until: number }
}

/** Gives the desktop program and the mobile app their own session, once the user allows it in a signed-in browser. */
export function addProgramSignInRoutes(demo: Demo) {
  const authorized = createUserTokenStore<Grant>(demo, SIGN_IN_LIMIT_MS)

  demo.openApi.get('/auth/desktop/status', (c) => c.json({ available: true, poll: true, public_callback: true }))

  demo.api.post('/auth/desktop/authorize', async (c) => {
    const request = await parseTextFields(c, 'redirect_uri', 'state', 'code_challenge')
    if (!isValidSignInRequest(request, new URL(c.req.url).origin)) rejectRequest(400, 'Este acceso no es válido.')
    const { session } = c.var
    const grant = { user: session.user, browserSession: session, redirectUri: request.redirect_uri }
    authorized.issue(grant, request.code_challenge)
    return c.json({ redirect_url: `${request.redirect_uri}?state=${request.state}` })
  })

  demo.openApi.post('/auth/desktop/poll', async (c) => {
    const { code_verifier, redirect_uri } = await parseTextFields(c, 'code_verifier', 'redirect_uri')
    const challenge = createHash('sha256').update(code_verifier).digest('base64url')
    const grant = authorized.find(challenge)
    const { session: lost, until = demo.now() + REPEAT_WINDOW_MS } = grant?.opened ?? {}
    // If the user has ended the program's session, the program may be a stranger's, and must not get another one.
    const isRevoked = lost && !demo.sessions.has(lost.id)
    if (!grant || isRevoked || until <= demo.now()) return c.json({ pending: true }, 202)
    if (grant.redirectUri !== redirect_uri) {
      authorized.remove(challenge)
      rejectRequest(400, 'Este acceso no es válido.')
    }
    if (lost) demo.sessions.delete(lost.id)
    const session = openSession(demo, c, grant.user)
    session.browserSession = grant.browserSession
    grant.opened = { session, until }
    return c.json({ ok: true })
  })
}
