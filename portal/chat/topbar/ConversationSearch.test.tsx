import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { ChatMessage } from '#conversations/messageTypes.ts'
import { turnAnchorId } from '#messages/turns/turnAnchor.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { ConversationSearch } from './ConversationSearch.tsx'

test('Enter leads to the first hit, and does not press the button that it finds there', async () => {
  const copy = vi.fn()
  const asked: ChatMessage = { id: 7, role: 'user', at: 0, text: '¿Cuántas toallas quedan?' }
  await renderScreen(
    <>
      <div id={turnAnchorId(7)}>
        <button type="button" onClick={copy}>
          Copiar
        </button>
      </div>
      <ConversationSearch messages={[asked]} more={false} onClose={() => {}} />
    </>,
  )
  await userEvent.keyboard('toallas{Enter>3/}')
  await expect.element(page.getByRole('button', { name: 'Copiar' })).toHaveFocus()
  expect(copy).not.toHaveBeenCalled()
})
