import { afterEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { Composer } from '#chat/composer/Composer.tsx'
import { getConversation, patchConversation, removeConversations } from '#conversations/conversationStore.ts'
import { markTaskSeen } from '#conversations/tasksSeen.ts'
import type { ConversationSummary } from '#core/api/conversationRecords.ts'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { useFollowRunningAnswers } from '../../live/useFollowRunningAnswers.ts'
import { ChatList } from './ChatList.tsx'

afterEach(() => removeConversations(() => true))

function Pane() {
  useFollowRunningAnswers()
  return (
    <div className="flex h-120 w-62">
      <ChatList />
      <ConfirmDialogHost />
    </div>
  )
}

const conversations = (count: number): ConversationSummary[] =>
  Array.from({ length: count }, (_, n) => ({ id: `c${n}`, title: `Consulta ${n}`, created_at: Date.now(), mia: 1 }))

async function openList(list: ConversationSummary[], responses: Parameters<typeof fakeServer>[0] = {}) {
  const requests = fakeServer({
    'GET /api/conversations': () => list,
    'PATCH /api/conversations/c0': ({ body }) => Object.assign(list[0] ?? {}, body),
    'DELETE /api/conversations/c0': () => list.shift(),
    ...responses,
  })
  const screen = await renderScreen(<Pane />, { at: '/c/c0' })
  return { ...screen, writes: () => requests.filter(({ method }) => method !== 'GET').map(({ body }) => body) }
}

const row = (name: string) => page.getByRole('link', { name, exact: false })

async function choose(title: string, entry: string) {
  await page.getByRole('button', { name: `Opciones de ${title}` }).click()
  await page.getByRole('menuitem', { name: entry }).click()
}

async function rename(title: string, keys: string) {
  await choose(title, 'Renombrar')
  await expect.element(page.getByRole('textbox', { name: 'Nuevo nombre' })).toHaveFocus()
  await userEvent.keyboard(keys)
}

test('renaming sends only a new name that was confirmed, and returns the focus to the row', async () => {
  const { writes } = await openList(conversations(1))
  await rename('Consulta 0', 'Otra{Escape}')
  await rename('Consulta 0', '  {Enter}')
  await rename('Consulta 0', ' IVA {Enter}')
  await expect.element(row('IVA')).toHaveFocus()
  await expect.poll(writes).toEqual([{ title: 'IVA' }])
})

test('a rejected change leaves the row as it was', async () => {
  const { writes } = await openList(conversations(1), { 'PATCH /api/conversations/c0': errorResponse(403) })
  await rename('Consulta 0', 'IVA{Enter}')
  await expect.poll(writes).toHaveLength(1)
  await expect.element(row('Consulta 0')).toBeVisible()
})

test("another member's conversation can only be deleted; if it was open, the start page follows", async () => {
  const { router } = await openList([{ id: 'c0', title: 'Precios', created_at: 0, mia: 0, compartida: true }])
  await page.getByRole('button', { name: 'Opciones de Precios' }).click()
  // Fails unless there is exactly one item.
  await page.getByRole('menuitem').click()
  await page
    .getByRole('dialog', { name: /“Precios”\? Los demás también/ })
    .getByText('Confirmar')
    .click()
  await expect.element(page.getByText('Todavía no hay conversaciones.')).toBeVisible()
  expect(router.state.location.pathname).toBe('/')
})

test('a deletion that has worked despite an error response removes the conversation', async () => {
  const list = conversations(2)
  const { router } = await openList(list, {
    'DELETE /api/conversations/c0': () => {
      list.shift()
      return errorResponse(500)()
    },
  })
  await choose('Consulta 0', 'Eliminar')
  await page.getByRole('dialog').getByText('Confirmar').click()
  await expect.poll(() => router.state.location.pathname).toBe('/')
  await expect.element(row('Consulta 0')).not.toBeInTheDocument()
})

test('of two thousand conversations only a screenful is rendered, and the search finds the last one', async () => {
  await openList(conversations(2000))
  await expect.element(row('Consulta 0')).toBeVisible()
  expect(page.getByRole('link').elements().length).toBeLessThan(40)
  const scroller = page.getByRole('list').element().parentElement
  scroller?.scrollTo({ top: scroller.scrollHeight })
  await expect.element(row('Consulta 1999')).toBeInViewport()
  expect(row('Consulta 0').query()).toBeNull()
  await page.getByRole('searchbox').fill(' CONSÚLTA 1999 ')
  await expect.element(row('Consulta 1999')).toBeVisible()
  await page.getByRole('searchbox').fill('sueldos')
  await expect.element(page.getByText('Sin resultados.')).toBeVisible()
})

test('the list is a single tab stop, and the arrow keys move from row to row', async () => {
  await openList(conversations(30))
  await expect.element(row('Consulta 0')).toBeVisible()
  page.getByRole('searchbox').element().focus()
  await userEvent.keyboard('{Tab}')
  await expect.element(row('Consulta 0')).toHaveFocus()
  await userEvent.keyboard('{ArrowDown}{ArrowDown}{ArrowUp}{Tab}')
  await expect.element(page.getByRole('button', { name: 'Opciones de Consulta 1', exact: true })).toHaveFocus()
  await userEvent.keyboard('{Tab}')
  expect(page.getByRole('list').element().contains(document.activeElement)).toBe(false)
})

test('a list that could not be loaded is not shown as empty, and can be retried', async () => {
  let response: () => unknown = errorResponse(500)
  await openList([], { 'GET /api/conversations': () => response() })
  await expect.element(page.getByRole('alert')).toMatchTextContent('No pudimos cargar las conversaciones.')
  expect(page.getByText('Todavía no hay conversaciones.').query()).toBeNull()
  response = () => conversations(1)
  await page.getByRole('button', { name: 'Volver a intentar' }).click()
  await expect.element(row('Consulta 0')).toBeVisible()
})

test('a finished task marks its row until the user has seen it', async () => {
  const tareas = [
    { conv: 'c0', estado: 'en_curso', finished_at: 5 },
    { conv: 'c1', estado: 'completada', finished_at: 5 },
  ]
  await openList(conversations(2), { 'GET /api/tasks/active': { tareas } })
  await expect.element(page.getByRole('link', { name: /Terminó/ })).toMatchTextContent('Consulta 1')
  markTaskSeen('c1', 5)
  await expect.element(page.getByRole('img', { name: 'Terminó' })).not.toBeInTheDocument()
})

test('a title that arrives with an answer is shown before the list is refetched', async () => {
  let response: () => unknown = () => conversations(1)
  await openList([], { 'GET /api/conversations': () => response() })
  await expect.element(row('Consulta 0')).toBeVisible()
  response = () => new Promise(() => {})
  patchConversation('c0', { title: 'Deuda vencida', streaming: true })
  await expect.element(row('Deuda vencida Respondiendo…')).toBeVisible()
})

test('answers that were started elsewhere are followed, whether or not the conversation was ever opened', async () => {
  const running = { messages: [{ id: 1, role: 'user', content: 'Hola' }], en_curso: true }
  const endless = () => new Response(new ReadableStream())
  patchConversation('c2', { loaded: true })
  await openList(conversations(4), {
    'GET /api/runs/active': { runs: ['c1', 'c2'] },
    'GET /api/conversations/c1': running,
    'GET /api/conversations/c2': running,
    'GET /api/conversations/c1/stream': endless,
    'GET /api/conversations/c2/stream': endless,
  })
  await expect.element(row('Consulta 1 Respondiendo…')).toBeVisible()
  await expect.element(row('Consulta 2 Respondiendo…')).toBeVisible()
  await expect.element(row('Consulta 3 ahora')).toBeVisible()
})

test('a message that is announced while an answer is being written is fetched after it', async () => {
  const messages = [{ role: 'assistant', content: 'Terminó el recuento.' }]
  await openList(conversations(1), { 'GET /api/conversations/c0': { messages } })
  await expect.element(row('Consulta 0')).toBeVisible()
  patchConversation('c0', { loaded: true, streaming: true })
  dispatchEvent(new CustomEvent('brivok:chat-notice', { detail: 'c0' }))
  patchConversation('c0', { streaming: false })
  await expect.poll(() => getConversation('c0').messages).toHaveLength(1)
})

test('the link to a new conversation focuses its text field, even if that conversation is already open', async () => {
  fakeServer({ 'GET /api/conversations': [] })
  await renderScreen(
    <>
      <ChatList />
      <Composer takesFocus onSend={() => undefined} />
    </>,
  )
  await row('Nueva conversación').click()
  await expect.element(page.getByRole('combobox', { name: 'Mensaje' })).toHaveFocus()
})

test('a chat is on screen as soon as its link is clicked, so that the next key is typed there', async () => {
  await openList(conversations(2))
  await expect.element(row('Consulta 1')).toBeVisible()
  const link = row('Consulta 1').element() as HTMLElement
  link.click()
  expect(link.ariaCurrent).toBe('page')
})
