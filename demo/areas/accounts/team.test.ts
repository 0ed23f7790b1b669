import { expect, test } from 'vitest'
import type { AuthSession, Invitation } from '#core/api/accountRecords.ts'
import type { StoreAliases } from '#core/api/knowledge.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { DEMO_PASSWORD } from '../../accounts.ts'
import { createDemoApp } from '../../app.ts'

const GRANT = { perfil: 'lectura', permisos: [], plataformas: null, comercios: ['Locales'], empresas: ['logistica'] }

async function startTeam() {
  const { app } = await createDemoApp({ pace: 0, today: '2026-03-30' })
  return { app, admin: await signIn(app, 'admin'), member: await signIn(app, 'balances') }
}

test('only an administrator can change roles and access, but neither their own nor those of another team', async () => {
  const { admin, member } = await startTeam()
  const attempts = [
    member.call('PUT', '/auth/access/ventas@demo.test', GRANT),
    member.call('PATCH', '/auth/users/balances@demo.test', { role: 'admin' }),
    admin.call('PATCH', '/auth/users/admin@demo.test', { role: 'member' }),
    admin.call('POST', '/auth/2fa/reset', { username: 'contador@demo.test' }),
    admin.call('PUT', '/auth/access/ventas@demo.test', { ...GRANT, permisos: ['todo'] }),
  ]
  expect((await Promise.all(attempts)).map(({ status }) => status)).toEqual([403, 403, 400, 404, 400])
})

test('changed access applies at once, also in a session that had chosen the other company', async () => {
  const { admin, member } = await startTeam()
  await member.call('POST', '/auth/company', { empresa: 'insumos' })
  await admin.call('PUT', '/auth/access/balances@demo.test', GRANT)
  expect(await member.read('GET', '/auth/me')).toMatchObject({
    acceso: GRANT,
    empresa: null,
    empresas: [{ id: 'logistica' }],
  })
  expect((await member.call('POST', '/auth/company', { empresa: 'insumos' })).status).toBe(404)
  expect(await member.read('GET', '/sociedades')).toMatchObject([{ id: 'logistica' }])
  const takenAway = [
    member.call('GET', '/invoicing/invoices'),
    member.call('POST', '/drive/upload', {}),
    member.call('GET', '/exports/1'),
    member.call('GET', '/workspace/file?ruta=datos/clientes.csv'),
  ]
  expect((await Promise.all(takenAway)).map(({ status }) => status)).toEqual([403, 403, 403, 404])
  expect(await member.read<StoreAliases>('GET', '/aliases')).toMatchObject({
    comercios: [{ valor: '103', nombre: 'Lanús' }],
    cuentas: [],
  })
})

test('suspending a user ends their sessions and blocks the sign-in; a revoked invitation no longer works', async () => {
  const { app, admin, member } = await startTeam()
  await admin.call('PATCH', '/auth/users/balances@demo.test', { disabled: true })
  for (const client of [member, await signIn(app, 'balances')])
    expect((await client.call('GET', '/auth/me')).status).toBe(401)

  const { token } = await admin.read<{ token: string }>('POST', '/auth/invites', { role: 'member' })
  const invitations = await admin.read<Invitation[]>('GET', '/auth/invites')
  await admin.call('DELETE', `/auth/invites/${invitations.at(-1)?.id}`)
  expect((await app.request(`/api/auth/invite/${token}`)).status).toBe(404)
})

test.each(['member', 'admin'])(
  'a user who joins as %s has no permissions as a member until they are granted',
  async (role) => {
    const { app, admin } = await startTeam()
    const { token } = await admin.read<{ token: string }>('POST', '/auth/invites', { role, empresas: null })
    const body = JSON.stringify({ name: 'Pedro Luna', username: 'pedro@demo.test', password: DEMO_PASSWORD })
    await app.request(`/api/auth/invite/${token}`, { method: 'POST', body })
    await admin.call('PATCH', '/auth/users/pedro@demo.test', { role: 'member' })
    expect(await (await signIn(app, 'pedro')).read('GET', '/auth/me')).toMatchObject({
      acceso: { admin: false, permisos: [] },
    })
  },
)

test('the list of devices reveals no cookie, and after a new password only the current session remains', async () => {
  const { admin } = await startTeam()
  const fetchDevices = () => admin.read<AuthSession[]>('GET', '/auth/sessions')
  expect((await fetchDevices()).map(({ id }) => admin.headers.cookie.includes(id))).toEqual([false, false, false])
  await admin.call('POST', '/auth/password', { current: DEMO_PASSWORD, next: 'clave-nueva' })
  expect(await fetchDevices()).toMatchObject([{ current: true }])
})
