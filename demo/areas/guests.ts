/*
 * Lets a visitor try the demo before signing up. Starting creates a guest who is admin of a new
 * organization, and claiming turns that same user into an account that still has to verify its
 * email.
 */
import { randomUUID } from 'node:crypto'
import { type Demo, rejectRequest } from '../demo.ts'
import { findSession, openSession } from '../sessions.ts'
import { sendVerificationMail } from './accounts/signUp.ts'
import { addUser, newOrganization, parseTextFields, validateAccount } from './accounts/users.ts'

export default function addGuestRoutes(demo: Demo) {
  demo.openApi.post('/guest/start', (c) => {
    // Keep the session that exists, so that a repeated start creates no second guest.
    if (findSession(demo, c)) return c.json({ existente: true })
    const account = { username: `invitado-${randomUUID()}`, name: 'Invitado', password: randomUUID() }
    openSession(
      demo,
      c,
      addUser(demo, { ...account, role: 'admin', guest: true, organization: newOrganization('Mi prueba') }),
    )
    return c.json({ existente: false })
  })

  demo.api.post('/guest/claim', async (c) => {
    const { name, empresa, email, password } = await parseTextFields(c, 'name', 'empresa', 'email', 'password')
    const { user } = c.var.session
    if (!user.guest) rejectRequest(409, 'Ya tenés una cuenta.')
    if (!empresa.trim()) rejectRequest(400, 'Escribí el nombre de la empresa.')
    // The account is validated before anything is assigned, so a rejected form leaves the guest as
    // it was.
    Object.assign(user, validateAccount(demo, { name, username: email, password }), { guest: false, unverified: true })
    user.organization.name = empresa.trim()
    sendVerificationMail(demo, user)
    return c.json({ delivery_failed: false })
  })
}
