import { expect, test } from 'vitest'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../app.ts'

const { app } = await createDemoApp({ pace: 0, today: '2026-06-18' })

test.each([
  '/checks-workspace',
  '/investments-workspace',
  '/widgets/cheques-cartera-de-cheques/data',
  '/widgets/inversiones-cartera/data',
])('%s gives a user limited to some stores an error response, not an empty list', async (path) => {
  expect((await (await signIn(app, 'admin')).call('GET', path)).status).toBe(200)
  const rejected = await (await signIn(app, 'locales')).call('GET', path)
  expect([rejected.status, await rejected.text()]).toEqual([
    403,
    expect.stringContaining('permiso para algunas sucursales'),
  ])
})
