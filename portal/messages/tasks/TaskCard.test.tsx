/*
 * Runs task cards in a real browser against a fake server, from the card through its dialog to the
 * activity list. The cards are rendered outside the chat screen, so the detail opens as a dialog.
 * The last test changes the server's answers midway to imitate a task that goes on writing.
 */
import { afterEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { clearTaskWorkspace } from '#conversations/chatPanels.ts'
import { errorResponse, fakeServer, type RecordedRequest } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { createRows } from '../cards/cards.fixture.tsx'
import { TaskCard } from './TaskCard.tsx'

afterEach(clearTaskWorkspace)

/**
 * The card itself says `lista`. The first test gets `fallida` from the server, so it also shows
 * that the fetched state wins.
 */
const card = { id: 'subagente', datos: { tarea: 't', estado: 'lista', objetivo: 'Revisar cuentas' } }
const button = (name: string) => page.getByRole('button', { name })
const rows = () => [...document.querySelectorAll('li')]

test('outside the chat only the clicked card opens the dialog, which shows why the task failed', async () => {
  // From 1000 to 66000 ms are 65 seconds, which the card shows as 1:05.
  const failed = { estado: 'fallida', tipo: 'explorar', desde: 1000, terminada: 66_000, error: 'ARCA no respondió.' }
  fakeServer({ 'GET /api/tasks/t': failed })
  // Both cards name the same task, so the task id cannot tell which one was clicked. Only the card
  // whose `origin` was stored may open a dialog; otherwise there would be two.
  const { container } = await renderScreen(createRows(2, (key) => <TaskCard key={key} card={card} l="es" cid="c" />))
  await expect.element(container).toMatchTextContent(/Trabajo en paralelo.*Necesita atención.*Solo lectura · 1:05/)
  await button('Ver detalle').last().click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('ARCA no respondió.')
  expect(document.querySelectorAll('[role=dialog]')).toHaveLength(1)
  await userEvent.keyboard('{Escape}')
  await expect.element(button('Ver detalle').last()).toHaveFocus()
})

test('a task that cannot be loaded is shown as not up to date', async () => {
  fakeServer({ 'GET /api/tasks/t': errorResponse(404) })
  await renderScreen(<TaskCard card={card} l="es" />)
  await expect.element(page.getByRole('status')).toMatchTextContent('Sin actualizar')
  await button('Ver detalle').click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('No pudimos abrir este trabajo.')
})

test('the activity grows at both ends without gaps, and the visible rows do not move', async () => {
  let [written, estado] = [100, 'en_curso']
  // Serves pages of 40 rows that end just before `before`, or at the newest row without it. With
  // 100 rows written, the first page has rows 61 to 100 and cursor 61, and the next has rows 21 to
  // 60 and cursor 21. Each page also ends with a blank row, which must not appear in the list.
  function history({ query }: RecordedRequest) {
    const before = Number(query.get('before')) || written + 1
    const cursor = Math.max(1, before - 40)
    const messages = createRows(before - cursor, (n) => ({
      role: 'assistant',
      id: cursor + n,
      content: `Paso ${cursor + n}`,
    }))
    return {
      messages: [...messages, { role: 'assistant', content: ' ' }],
      cursor,
      more: cursor > 1,
      ocultos: cursor === 21,
    }
  }
  fakeServer({ 'GET /api/tasks/t': () => ({ estado, hijo: 'h' }), 'GET /api/conversations/h': history })
  const { cache } = await renderScreen(<TaskCard card={card} l="es" />)
  await button('Ver detalle').click()
  await expect.element(page.getByText('Paso 100')).toBeInViewport()

  page.getByRole('region', { name: 'Actividad' }).element().scrollTo(0, 0)
  await expect.element(button('Ver lo último')).toBeVisible()
  // This is row 61, the first one loaded. It stays the same element while rows are added above and
  // below it, so its position shows whether the view has moved.
  const read = rows()[0] as HTMLElement
  const { top } = read.getBoundingClientRect()
  await button('Cargar actividad anterior').click()
  await expect.poll(rows).toHaveLength(80)

  // More than a page is written between two polls, and the task ends.
  written = 190
  estado = 'lista'
  // The key `['task']` does not match `['task-history', ...]`. The activity is fetched again
  // because the task is no longer running, or by its own poll.
  await cache.invalidateQueries({ queryKey: ['task'] })
  await expect
    .poll(() => rows().map(({ textContent }) => textContent))
    .toEqual(createRows(170, (n) => `Paso ${21 + n}`))
  expect(Math.abs(read.getBoundingClientRect().top - top)).toBeLessThan(1.5)
  await expect.element(page.getByText(/Una parte de la actividad/)).toBeInTheDocument()
  await button('Ver lo último').click()
  await expect.element(page.getByText('Paso 190')).toBeInViewport()
})
