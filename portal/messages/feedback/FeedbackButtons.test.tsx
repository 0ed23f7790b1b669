import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { patchConversation, removeConversations } from '#conversations/conversationStore.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { userMessage } from '../messages.fixture.ts'
import { FeedbackButtons } from './FeedbackButtons.tsx'

afterEach(() => removeConversations(() => true))

const button = (name: string) => page.getByRole('button', { name, exact: true })
const VOTES = '/api/conversations/c1/feedback'

test('the user is thanked only for feedback that was saved', async () => {
  const put = vi.fn<(request: { body: unknown }) => unknown>().mockImplementationOnce(errorResponse(500))
  fakeServer({ [`GET ${VOTES}`]: { votos: [{ desde_el_final: 0, valor: 'util' }] }, [`PUT ${VOTES}`]: put })
  await renderScreen(<FeedbackButtons cid="c1" fromEnd={0} />)
  async function sendReason() {
    await button('No me sirvió').click()
    await button('Tardó demasiado').click()
    await page.getByRole('textbox').fill(' Tres minutos ')
    await button('Enviar').click()
  }
  await sendReason()
  await expect.element(button('Me sirvió')).toHaveAttribute('aria-pressed', 'true')
  expect(page.getByRole('status').query()).toBeNull()

  await sendReason()
  await expect.element(page.getByRole('status')).toHaveTextContent('Gracias, lo vamos a revisar')
  await expect.element(button('No me sirvió')).toHaveFocus()
  await button('No me sirvió').click()
  const complaint = { desde_el_final: 0, valor: 'no_util', motivo: 'lento', detalle: 'Tres minutos' }
  await expect
    .poll(() => put.mock.calls.map(([{ body }]) => body))
    .toEqual([complaint, complaint, { desde_el_final: 0, valor: null }])
})

test('a question that the server never received does not shift the votes to other answers', async () => {
  const unsent = userMessage('¿Y junio?', { dbId: undefined, unconfirmed: { key: '1', options: {}, knownIds: [] } })
  patchConversation('c1', { messages: [userMessage('¿Y mayo?'), unsent] })
  const requests = fakeServer({
    [`GET ${VOTES}`]: { votos: [{ desde_el_final: 0, valor: 'util' }] },
    [`PUT ${VOTES}`]: {},
  })
  await renderScreen(<FeedbackButtons cid="c1" fromEnd={1} />)
  await expect.element(button('Me sirvió')).toHaveAttribute('aria-pressed', 'true')
  await button('Me sirvió').click()
  await expect.poll(() => requests.at(-1)?.body).toEqual({ desde_el_final: 0, valor: null })
})
