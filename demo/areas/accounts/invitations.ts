import { randomUUID } from 'node:crypto'
import type { Invitation, InviteInfo } from '#core/api/accountRecords.ts'
import type { Role } from '#core/api/sessionRecords.ts'
import { DAY_MS } from '#locale/calendar.ts'
import type { Organization } from '../../accounts.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../demo.ts'
import { sendMail } from '../../mailbox.ts'
import { createAccessForProfile } from './profiles.ts'
import { continueSignIn } from './signIn.ts'
import { createTokenStore } from './tokenStore.ts'
import {
  addUser,
  newOrganization,
  parseTextFields,
  requireAdminSession,
  requireConfirmedAdmin,
  validateAccount,
} from './users.ts'

type OpenInvitation = { id: string; organization: Organization; role: Role; empresas?: string[] | null }

/** Returns two invitations that are in the mailbox from the start. One of them requires two-step verification. */
function sampleInvitations(demo: Demo): OpenInvitation[] {
  const sample = demo.organizations.find((organization) => organization.sample)
  if (!sample) return []
  return [
    {
      id: randomUUID(),
      organization: { ...newOrganization('Financiera Alerce'), requiresTwoStep: true },
      role: 'admin',
    },
    { id: randomUUID(), organization: sample, role: 'member' },
  ]
}

export function addInvitationRoutes(demo: Demo) {
  const invitations = createTokenStore<OpenInvitation>(demo, 7 * DAY_MS)
  const findInvitation = (token: string) =>
    invitations.find(token) ?? rejectRequest(404, 'Esta invitación ya se usó o venció.')

  for (const invitation of sampleInvitations(demo)) {
    const { name, requiresTwoStep } = invitation.organization
    sendMail(demo, {
      to: 'invitada@demo.test',
      subject: `Te invitaron a ${name}`,
      text: `Abrí el enlace para crear tu usuario.${requiresTwoStep ? ' Esta empresa pide verificación en dos pasos.' : ''}`,
      link: `/invite/${invitations.issue(invitation)}`,
    })
  }

  demo.api.post('/auth/invites', async (c) => {
    const { organization } = requireConfirmedAdmin(c)
    const { role, empresas } = await c.req.json<{ role: Role; empresas?: string[] | null }>()
    return c.json({
      token: invitations.issue({
        id: randomUUID(),
        organization,
        role: role === 'admin' && !empresas ? role : 'member',
        empresas,
      }),
    })
  })

  function pendingInvitations(c: DemoContext) {
    const { organization } = requireAdminSession(c)
    return invitations.open().filter(({ value }) => value.organization === organization)
  }

  demo.api.get('/auth/invites', (c) =>
    c.json<Invitation[]>(
      pendingInvitations(c).map(({ value: { id, role }, expiresAt }) => ({
        id,
        role,
        expires_at: new Date(expiresAt).toISOString(),
      })),
    ),
  )

  demo.api.delete('/auth/invites/:id', (c) => {
    const pending = pendingInvitations(c).find(({ value }) => value.id === c.req.param('id'))
    invitations.removeAllFor(pending?.value ?? rejectRequest(404, 'Esta invitación ya se usó o venció.'))
    return c.json({ ok: true })
  })

  demo.openApi.get('/auth/invite/:token', (c) => {
    const { organization, role } = findInvitation(c.req.param('token'))
    return c.json<InviteInfo>({ org: organization.name, role })
  })

  demo.openApi.post('/auth/invite/:token', async (c) => {
    const form = await parseTextFields(c, 'name', 'username', 'password')
    const token = c.req.param('token')
    const { organization, role, empresas } = findInvitation(token)
    // An invited member has no permissions until an administrator grants some.
    const access = createAccessForProfile('lectura', { admin: role === 'admin', empresas })
    const user = addUser(demo, { organization, role, access, ...validateAccount(demo, form) })
    invitations.remove(token)
    return continueSignIn(demo, c, user)
  })
}
