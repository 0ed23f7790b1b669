import { expect, test } from 'vitest'
import type { EditedAnnouncement, InferenceStats, OrganizationLimits } from '#core/api/systemRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'

const COMPANY = '/system/organizations/cruz-del-sur'

async function startDemo() {
  const { app, demo } = await createDemoApp({ pace: 0 })
  return { app, demo, admin: await signIn(app, 'admin'), accountant: await signIn(app, 'contador') }
}

test("a company's own administrator is rejected on every route for global administrators", async () => {
  const { demo, accountant } = await startDemo()
  const routes = demo.api.routes.filter(({ path }) => path.startsWith('/system/'))
  expect(routes.length).toBeGreaterThan(15)
  for (const { method, path } of routes) {
    const { status } = await accountant.call(method, path, method === 'GET' ? undefined : {})
    expect([method, path, status]).toEqual([method, path, 403])
  }
})

test('roles and quotas are saved; neither the service nor a company can lose its last administrator', async () => {
  const { app, admin } = await startDemo()
  const status = async (...request: Parameters<typeof admin.call>) => (await admin.call(...request)).status
  const username = 'ventas@demo.test'
  await admin.call('PATCH', `${COMPANY}/users/${username}`, { role: 'admin' })
  await admin.call('PUT', `${COMPANY}/limits`, { username, limit: 0 })
  expect(await status('PUT', `${COMPANY}/limits`, { username, limit: -1 })).toBe(400)
  const { users } = await admin.read<OrganizationLimits>('GET', `${COMPANY}/limits`)
  expect(users.find((user) => user.username === username)).toMatchObject({ role: 'admin', limit: 0 })
  expect(await (await signIn(app, 'ventas')).read('GET', '/auth/me')).toMatchObject({ acceso: { admin: true } })

  const accountant = '/system/organizations/estudio-ferreyra/users/contador@demo.test'
  expect(await status('PATCH', accountant, { role: 'member' })).toBe(409)
  expect(await status('PUT', '/system/admins', { username: 'gerencia@demo.test', activo: false })).toBe(200)
  expect(await status('PUT', '/system/admins', { username: 'admin@demo.test', activo: false })).toBe(409)
})

test('an announcement reaches only its audience, while it is published and between its dates', async () => {
  const { demo, admin, accountant } = await startDemo()
  const hour = 3_600_000
  const cases: Record<string, Partial<EditedAnnouncement>> = {
    all: { starts: demo.now() - hour, ends: demo.now() + hour },
    firm: { org: 'estudio-ferreyra' },
    draft: { published: false },
    early: { starts: demo.now() + hour },
    over: { ends: demo.now() - hour },
  }
  for (const [title, fields] of Object.entries(cases)) {
    await admin.call('PUT', '/system/announcements', { id: '', title, body: 'Hola', published: true, ...fields })
  }
  const titles = async (user: typeof admin, path = '/announcements') =>
    (await user.read<{ announcements: EditedAnnouncement[] }>('GET', path)).announcements.map(({ title }) => title)
  expect(await titles(admin, '/system/announcements')).toHaveLength(5)
  expect(await titles(admin)).toEqual(['all'])
  expect(await titles(accountant)).toEqual(['all', 'firm'])
})

test('authorizing the inboxes enables them for every company, and does not change the sender', async () => {
  const { app, admin, accountant } = await startDemo()
  const { url } = await admin.read<{ url: string }>('POST', '/system/inbox-google/start', { email: 'it@demo.test' })
  expect(await accountant.read('GET', '/inbox/status')).toEqual({ habilitada: false })
  const body = new URLSearchParams({ decision: 'allow' })
  const back = await app.request(url, { method: 'POST', headers: admin.headers, body })
  expect(back.headers.get('location')).toBe('/email-sender-connected?bandejas=1&result=ok')
  expect(await accountant.read('GET', '/inbox/status')).toEqual({ habilitada: true })
  expect(await admin.read('GET', '/system/service-email/google')).toMatchObject({ email: 'hola@demo.test' })
})

test('usage grows with the period, and only a week has no problems', async () => {
  const { admin } = await startDemo()
  const fetchUsage = (days: number) => admin.read<InferenceStats>('GET', `/system/inference?dias=${days}`)
  const countProblems = (stats: InferenceStats) =>
    [stats.con_fallas, stats.rutas_lentas, stats.bloqueo_del_hilo.episodios_recientes].map(({ length }) => length > 0)
  const [week, month] = [await fetchUsage(7), await fetchUsage(30)]
  expect(month.total_llamadas).toBeGreaterThan(week.total_llamadas)
  expect(countProblems(week)).not.toContain(true)
  expect(countProblems(month)).not.toContain(false)
})
