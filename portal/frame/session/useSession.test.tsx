import { useQuery } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { localStore } from '#base/storage.ts'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { useSession } from './useSession.ts'

test('after a quick switch to another client and back, no data of the other client remains', async () => {
  localStore.set('brivok.con-clientes.ana', '1')
  let org = 'Tilos'
  const firm = Promise.withResolvers<object>()
  fakeServer({ 'GET /api/auth/me': () => ({ username: 'ana', org }), 'GET /api/estudio': () => firm.promise })
  function Figures() {
    useSession()
    return <p>{useQuery({ queryKey: ['invoicing'], queryFn: async () => `Ventas de ${org}` }).data}</p>
  }
  const { cache } = await renderScreen(<Figures />)
  const sees = (text: string) => expect.element(page.getByText(text)).toBeVisible()
  await sees('Ventas de Tilos')

  org = 'Ribera'
  await cache.refetchQueries()
  await sees('Ventas de Ribera')
  org = 'Tilos'
  await cache.refetchQueries({ queryKey: ['me'] })
  firm.resolve({ empresas: [{ org_id: 1, nombre: org, actual: true }] })
  await sees('Ventas de Tilos')
})

test('when another tab switches the client for the first time, nothing is refetched before the switch is done', async () => {
  let name = 'Eva'
  let fetches = 0
  fakeServer({ 'GET /api/auth/me': () => ({ username: 'eva', org: 'Tilos', name }) })
  function Figures() {
    const session = useSession()
    useQuery({ queryKey: ['invoicing'], queryFn: async () => ++fetches })
    return <p>{session.state}</p>
  }
  const { cache } = await renderScreen(<Figures />)
  await expect.element(page.getByText('open')).toBeVisible()

  localStore.set('brivok.con-clientes.eva', '1')
  name = 'Eva Sosa'
  await cache.refetchQueries({ queryKey: ['me'] })
  await new Promise(requestAnimationFrame)
  expect(fetches).toBe(1)
})
