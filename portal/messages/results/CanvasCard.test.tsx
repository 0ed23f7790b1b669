import { QueryClient } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { readSectionConversationId } from '#conversations/sectionChats.ts'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { sampleWidget } from '#widgets/widgets.fixture.ts'
import { CanvasCard } from './CanvasCard.tsx'

const note = (id: string, pestana?: string) => ({ ...sampleWidget('nota', id, { texto: 'Hola' }), id, pestana })
const CANVAS = {
  id: 's',
  titulo: 'Marzo',
  canvas: true,
  widgets: [note('a', 'Ventas'), note('b', 'Gastos'), note('c', 'Ventas'), note('suelto')],
}
const button = (name: string) => page.getByRole('button', { name, exact: true })
const titles = () => [...document.querySelectorAll('[data-widget] :is(h2, h3)')].map(({ textContent }) => textContent)

function renderCard() {
  const cache = new QueryClient({ defaultOptions: { queries: { retry: false, staleTime: Number.POSITIVE_INFINITY } } })
  cache.setQueryData(['board'], [])
  cache.setQueryData(['me'], { username: 'ana' })
  return renderScreen([<CanvasCard key="card" id="s" cid="c1" />, <ConfirmDialogHost key="dialogs" />], { cache })
}

test('a canvas that the cached board does not contain is fetched, also after an error, and opens with its conversation', async () => {
  let board: () => unknown = errorResponse(500, 'Sin tablero.')
  fakeServer({ 'GET /api/board': () => board() })
  const { router } = await renderCard()
  await expect.element(page.getByText('Sin tablero.')).toBeVisible()
  board = () => [CANVAS]
  await button('Volver a intentar').click()
  await expect.poll(titles).toEqual(['suelto', 'a', 'c'])
  await page.getByRole('tab', { name: 'Gastos' }).click()
  await expect.poll(titles).toEqual(['suelto', 'b'])
  await button('Abrir').click()
  await expect.poll(() => router.state.location.pathname).toBe('/s/s')
  expect(readSectionConversationId('s')).toBe('c1')
})

test('an error while adding a canvas to the menu is shown, and a deleted canvas disappears', async () => {
  let board = [CANVAS]
  let keep: () => unknown = errorResponse(409, 'El menú está lleno.')
  fakeServer({
    'GET /api/board': () => board,
    'POST /api/sections/s/fijar': () => keep(),
    'DELETE /api/sections/s': () => {
      board = []
    },
  })
  const { container } = await renderCard()
  await button('Dejar en el menú').click()
  await expect.element(page.getByText('El menú está lleno.')).toBeVisible()
  keep = () => ({ ok: true })
  await button('Dejar en el menú').click()
  await expect.element(page.getByText('Quedó en el menú')).toBeVisible()
  await expect.element(button('Abrir')).toHaveFocus()
  await button('Eliminar sección Marzo').click()
  await button('Confirmar').click()
  await expect.poll(() => container.textContent).toBe('')
})

test('a canvas that the refetched board does not contain either is reported as deleted', async () => {
  fakeServer({ 'GET /api/board': [] })
  await renderCard()
  await expect.element(page.getByText('Este canvas ya no está disponible.')).toBeVisible()
})
