import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { resetChat } from '#conversations/resetChat.ts'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { useLoadConversation } from './useLoadConversation.ts'

function Questions() {
  const { messages } = useLoadConversation('c').conversation
  return messages.map((message) => message.role === 'user' && <p key={message.id}>{message.text}</p>)
}

test('reopening a conversation shows what a colleague has written since', async () => {
  onTestFinished(() => resetChat({ kind: 'user' }))
  const messages = [{ id: 1, role: 'user', content: '¿Qué lista va?' }]
  fakeServer({ 'GET /api/conversations/c': () => ({ messages, cursor: 0, more: false }) })
  const { router } = await renderScreen(<Questions />, { route: '/c', at: '/c' })
  await expect.element(page.getByText('¿Qué lista va?')).toBeVisible()
  await router.navigate('/')
  await expect.element(page.getByText('¿Qué lista va?')).not.toBeInTheDocument()
  messages.push({ id: 2, role: 'user', content: 'La mayorista' })
  await router.navigate('/c')
  await expect.element(page.getByText('La mayorista')).toBeVisible()
})
