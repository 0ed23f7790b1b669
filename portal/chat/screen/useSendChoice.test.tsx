import { expect, onTestFinished, test, vi } from 'vitest'
import { renderHook } from 'vitest-browser-react'
import { onMessageReturned } from '#conversations/composerBus.ts'
import { patchConversation } from '#conversations/conversationStore.ts'
import { newAnswer, toToolPart } from '#conversations/messageParts.ts'
import { resetChat } from '#conversations/resetChat.ts'
import { useSendChoice } from './useSendChoice.ts'

test('a rejected answer to the agent returns to the composer with the company of the question', async () => {
  onTestFinished(() => resetChat({ kind: 'user' }))
  const asked = { id: 1, role: 'user', at: 0, text: 'Conectá un banco', sociedad: 'log' } as const
  const question = newAnswer({ parts: [toToolPart({ name: 'ofrecer_opciones', ok: true })] })
  patchConversation('c1', { messages: [asked, question] })
  const { result } = await renderHook(() =>
    useSendChoice('c1', async () => ({ status: 'rejected', reason: 'Sin cupo.' })),
  )
  await result.current('Banco Macro')
  const returned = vi.fn()
  onMessageReturned('c1', returned)()
  expect(returned.mock.calls).toMatchObject([[{ text: 'Banco Macro', sociedad: 'log' }]])
})
