import { randomUUID } from 'node:crypto'
import { html } from 'hono/html'
import { HTTPException } from 'hono/http-exception'
import { capitalize } from '#base/text.ts'
import { asText } from '#base/values.ts'
import type { User } from '../../accounts.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../demo.ts'
import { sendMail } from '../../mailbox.ts'
import { renderPlainPage } from '../../renderPlainPage.ts'
import { endSessions, findSession, openSession } from '../../sessions.ts'
import { requiredSecondStep } from './secondFactor.ts'
import { addUser, findUser, newOrganization, validateAccount } from './users.ts'

const PROVIDER_PAGE = '/__demo/external-sign-in'

const loginPathWithError = (error: string) => `/login?${new URLSearchParams({ error })}`

/** Adds the sign-in with an external provider. A demo page simulates the provider and accepts any e-mail address. */
export function addExternalSignInRoutes(demo: Demo) {
  const newAccountFor = (username: string) =>
    validateAccount(demo, { username, name: capitalize(username.split('@')[0]), password: randomUUID() })

  function signUp(username: string, country?: string): User {
    const account = newAccountFor(username)
    const organization = { ...newOrganization(account.name, country), personal: true }
    return addUser(demo, { ...account, role: 'admin', organization })
  }

  function signIn(c: DemoContext, username: string): string {
    const user = findUser(demo, username) ?? (c.req.query('alta') ? signUp(username, c.req.query('pais')) : undefined)
    if (!user) rejectRequest(404, 'No hay una cuenta de BRIVOK con ese correo.')
    if (requiredSecondStep(user))
      rejectRequest(403, 'Tu cuenta usa verificación en dos pasos: ingresá con tu contraseña.')
    if (user.unverified) {
      // A stranger may have signed up with this address, and must not share the account with its owner.
      Object.assign(user, { password: randomUUID(), unverified: false })
      endSessions(demo, user)
      sendMail(demo, {
        to: user.username,
        subject: 'Tu contraseña anterior ya no vale',
        text: 'Ingresaste con Google o Microsoft sin haber confirmado antes tu correo. Borramos la contraseña de la cuenta, porque pudo elegirla otra persona. Si querés ingresar también con contraseña, pedí una nueva en este enlace.',
        link: '/forgot-password',
      })
    }
    openSession(demo, c, user)
    return '/'
  }

  function upgradeGuestAccount(c: DemoContext, username: string): string {
    const user = findSession(demo, c)?.user
    if (!user?.guest) return '/?reclamar=error'
    if (findUser(demo, username)) return '/?reclamar=existe'
    Object.assign(user, newAccountFor(username), { guest: false })
    return '/'
  }

  demo.openApi.get('/auth/oauth/:provider/start', (c) => c.redirect(PROVIDER_PAGE + new URL(c.req.url).search))

  demo.site.get(PROVIDER_PAGE, (c) => {
    const { alta, reclamar } = c.req.query()
    const body = html`<p>Esta página hace de Google o de Microsoft: confirma el correo que escribas.</p>
      <form method="post">
        <label>Correo <input name="username" type="email" value="${alta || reclamar ? '' : 'admin@demo.test'}" required autofocus /></label>
        <button>Continuar</button>
      </form>
      <p><a href="${reclamar ? '/?reclamar=error' : loginPathWithError('Cancelaste el ingreso.')}">Cancelar</a></p>`
    return c.html(renderPlainPage('Ingreso externo de demostración', body))
  })

  demo.site.post(PROVIDER_PAGE, async (c) => {
    const username = asText((await c.req.parseBody()).username)
    try {
      return c.redirect(c.req.query('reclamar') ? upgradeGuestAccount(c, username) : signIn(c, username), 303)
    } catch (rejection) {
      if (!(rejection instanceof HTTPException)) throw rejection
      return c.redirect(loginPathWithError(rejection.message), 303)
    }
  })
}
