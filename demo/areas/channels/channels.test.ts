/*
 * Tests the rules for saving a channel and the limits of a member who is not an admin. Both go
 * through the HTTP interface and judge by what a later request returns.
 */
import { expect, test } from 'vitest'
import type { ChannelsOverview } from '#core/api/channelRecords.ts'
import type { AssistantMemory } from '#core/api/knowledgeRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'

/**
 * Each test gets its own app, because both change stored data.
 */
async function startDemo() {
  const { app } = await createDemoApp({ pace: 0, today: '2026-06-18' })
  return { admin: await signIn(app, 'admin'), member: await signIn(app, 'ventas') }
}

test('saving replaces all settings except the verify token, and no secret is returned', async () => {
  const { admin } = await startDemo()
  // Sends no `tipo`, since the stored channel supplies it. The sample's `plantilla` and `para` are
  // missing from `config`, so saving has to clear them.
  await admin.call('POST', '/channels', {
    id: 'canal-whatsapp',
    nombre: 'Dirección',
    config: { phone_id: '1' },
    token: 'EAAG-secret',
  })
  const overview = await admin.read<ChannelsOverview>('GET', '/channels')
  // `usuarios` comes back as an empty list, not as a missing field, and the verify token survives
  // although the form did not send it.
  expect(overview.canales.find(({ nombre }) => nombre === 'Dirección')?.config).toEqual({
    phone_id: '1',
    usuarios: [],
    verify_token: expect.any(String),
  })
  // Saving keeps only the fact that a token was entered, so its text must not appear anywhere in
  // the overview.
  expect(JSON.stringify(overview)).not.toContain('EAAG')
})

test('a member sees a format once it is shared, and can change nothing of the company', async () => {
  const { admin, member } = await startDemo()
  const formats = async () =>
    (await member.read<AssistantMemory>('GET', '/memory')).formatos.map(({ nombre }) => nombre)
  // Checks the state before sharing too, so that the second check proves the effect of the change.
  expect(await formats()).not.toContain('facturas-vencidas')
  await admin.call('PATCH', '/formats/usuario/facturas-vencidas', { compartir: true })
  expect(await formats()).toContain('facturas-vencidas')

  const paths = [
    '/formats/empresa/facturas-vencidas',
    '/scripts/extracto-galicia',
    '/skills/cierre',
    '/channels/canal-slack',
    '/reports/informe-ventas',
  ]
  // The path is passed as the message, so a failure names the route that let the member in.
  for (const path of paths) expect((await member.call('PATCH', path, { borrar: true })).status, path).toBe(403)
  expect((await member.call('POST', '/whatsapp/disconnect')).status).toBe(403)
})
