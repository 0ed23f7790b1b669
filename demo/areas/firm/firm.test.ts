/*
 * Checks the accounting firm's side of the demo by calling its routes as a client's admin and as
 * the accountant. Every test starts a separate app, so a change in one cannot reach another. Where
 * a test changes something, it reads the board, the request or the access again afterwards, so the
 * order of the calls is part of what it checks.
 */
import { expect, test } from 'vitest'
import { signIn } from '#tests/support/demoClient.ts'
import type { FirmBoard, FirmObligations } from '#workspaces/month-end/firm/records.ts'
import { createDemoApp } from '../../app.ts'
import { companyOf } from '../../company/company.ts'
import { findById } from '../../routes/requestValues.ts'
import { payrollOf } from '../payroll/seed.ts'

/**
 * Both sessions belong to the same app and see each other's changes. The fixed day keeps the
 * months in the expectations valid.
 */
async function startDemo() {
  const { app, demo } = await createDemoApp({ pace: 0, today: '2026-06-18' })
  return { demo, admin: await signIn(app, 'admin', '/estudio'), accountant: await signIn(app, 'contador', '/estudio') }
}

test('the board has a client at each level, the worst first, and shows the same as that client sees', async () => {
  const { admin, accountant } = await startDemo()
  const { clientes } = await accountant.read<FirmBoard>('GET', '/tablero')
  expect(clientes.map(({ semaforo }) => semaforo)).toEqual(['alerta', 'atencion', 'ok', 'ok'])
  // The admin sees one row, the accountant's first one. Only `actual` may differ, because the
  // spread copies the rest.
  expect((await admin.read<FirmBoard>('GET', '/tablero')).clientes).toEqual([{ ...clientes[0], actual: true }])
})

test('a new problem in a client that was up to date appears on the board', async () => {
  const { demo, accountant } = await startDemo()
  // Reads the board again at each call, and gives undefined for a company that is not on it.
  const levelOf = async (id: string) =>
    (await accountant.read<FirmBoard>('GET', '/tablero')).clientes.find(({ org_id }) => org_id === id)?.semaforo
  expect(await levelOf('los-tilos')).toBe('ok')
  const company = companyOf(findById(demo.organizations, 'los-tilos', 'la empresa'), demo)
  // Changes the stored invoice in place. If none were issued, the change would land on the empty
  // object and the last expectation would fail.
  Object.assign(company.trade.invoices.find(({ state }) => state === 'issued') ?? {}, { state: 'rejected' })
  expect(await levelOf('los-tilos')).toBe('alerta')
})

test("the firm's clients have no people, addresses or bank accounts in common", async () => {
  const { demo } = await startDemo()
  const own = demo.organizations
    .filter(({ sample }) => sample)
    .map((organization) => {
      const { trade, money } = companyOf(organization, demo)
      return [
        ...payrollOf(organization, demo).employees.map(({ nombre }) => nombre),
        ...trade.issuers.filter(({ mode }) => mode === 'production').map(({ address }) => address),
        ...money.accounts.map(({ number }) => number),
      ]
    })
  // Without this, an empty list would pass the comparison below.
  expect(own).toHaveLength(3)
  expect(new Set(own.flat()).size).toBe(own.flat().length)
})

test('a filing keeps its state in its own month, and the request lists what is still missing', async () => {
  const { admin, accountant } = await startDemo()
  const update = { org_id: 'cruz-del-sur', periodo: '2026-06', clave: 'retenciones', estado: 'recibido' }
  const request = async (month: string) =>
    (await admin.read<FirmObligations>('GET', `/obligaciones?periodo=${month}`)).clientes[0]?.mensaje_reclamo
  expect(await request('2026-06')).toMatch(/junio 2026.*\n• Retenciones practicadas\n• Seguridad e higiene\n/)
  await accountant.call('POST', '/obligaciones', update)
  expect(await request('2026-06')).not.toContain('Retenciones')
  expect(await request('2026-07')).toContain('Retenciones')

  // Each case replaces one field of a valid update, so the status can only come from that field.
  for (const [wrong, status] of [
    [{ org_id: 'los-tilos' }, 404],
    [{ periodo: '2026-13' }, 400],
    [{ estado: 'perdido' }, 400],
  ] as const) {
    expect((await admin.call('POST', '/obligaciones', { ...update, ...wrong })).status).toBe(status)
  }
})

test('an accountant who is removed loses access at once, until invited again', async () => {
  const { admin, accountant } = await startDemo()
  const enter = async () => (await accountant.call('POST', '/cambiar', { org_id: 'cruz-del-sur' })).status
  const invite = async (email: string) => (await admin.call('POST', '/invitar-contador', { email })).status
  // Enter the client first, so that the removal happens while the accountant is inside it. The
  // next read must then show the firm as the current company.
  await enter()
  await admin.call('POST', '/revocar-contador', { username: 'contador@demo.test' })
  const { empresas } = await accountant.read<{ empresas: object[] }>('GET', '')
  expect(empresas[0]).toMatchObject({ org_id: 'estudio-ferreyra', actual: true })
  expect(await enter()).toBe(404)

  expect(await invite('nadie@demo.test')).toBe(404)
  expect(await invite('contador@demo.test')).toBe(200)
  // The second invitation conflicts because the one before it already restored the access.
  expect(await invite('contador@demo.test')).toBe(409)
  expect(await enter()).toBe(200)
})
