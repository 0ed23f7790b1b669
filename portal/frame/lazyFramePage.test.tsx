import { useParams } from 'react-router'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { LoadingPage } from '#kit/loading/LoadingPage.tsx'
import { TopBarDialogs } from '#kit/topbar/TopBarDialogs.tsx'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { lazyFramePage } from './lazyFramePage.tsx'

function Section() {
  const { id } = useParams()
  if (id === 'rota') throw new Error('A record that cannot be drawn')
  return <h1>{id}</h1>
}

test('a section that cannot be rendered does not prevent the next one from showing', async () => {
  fakeServer()
  const Page = lazyFramePage(async () => Section)
  const { router } = await renderScreen(<Page />, { route: '/s/:id', at: '/s/rota' })
  await expect.element(page.getByRole('alert')).toBeVisible()
  await router.navigate('/s/ventas')
  await expect.element(page.getByRole('heading', { name: 'ventas' })).toBeVisible()
})

test('a page whose code could not be loaded can be retried without a reload', async () => {
  fakeServer()
  const load = vi.fn(async () => Section).mockRejectedValueOnce(new Error('offline'))
  const Page = lazyFramePage(load)
  await renderScreen(<Page />, { route: '/s/:id', at: '/s/ventas' })
  await page.getByRole('button', { name: 'Volver a cargar' }).click()
  await expect.element(page.getByRole('heading', { name: 'ventas' })).toBeVisible()
})

test('text typed into a dialog of the top bar is kept when the page finishes loading', async () => {
  fakeServer({
    'GET /api/auth/me': { username: 'ana', role: 'admin', org: 'cruz' },
    'GET /api/info': { user: 'Ana' },
    'GET /api/estudio': { empresas: [] },
  })
  const arrival = Promise.withResolvers<typeof Section>()
  const Page = lazyFramePage(() => arrival.promise)
  await renderScreen(
    <>
      <Page />
      <TopBarDialogs />
    </>,
    { route: '/s/:id', at: '/s/ventas' },
  )
  await page.getByRole('button', { name: /^Usuario: Ana/ }).click()
  await page.getByRole('menuitem', { name: 'Sumar una empresa' }).click()
  await userEvent.keyboard('Vivero ')
  arrival.resolve(Section)
  await expect.element(page.getByText('ventas')).toBeInTheDocument()
  await userEvent.keyboard('Ribera')
  await expect.element(page.getByRole('dialog').getByRole('textbox')).toHaveValue('Vivero Ribera')
})

test('if the user started typing before the page was loaded, the first Enter in a form still submits it', async () => {
  const send = vi.fn()
  await renderScreen(
    <>
      <LoadingPage />
      <form action={send}>
        <input aria-label="Mensaje" />
      </form>
    </>,
  )
  await userEvent.keyboard('cua')
  await page.getByLabelText('Mensaje').click()
  await userEvent.keyboard('hola{Enter}')
  await expect.poll(() => send.mock.calls.length).toBe(1)
})
