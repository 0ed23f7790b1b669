import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { ChatMessage } from '#conversations/messageTypes.ts'
import { turnAnchorId } from '#messages/turns/turnAnchor.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { ConversationSearch } from './ConversationSearch.tsx'

test('Enter moves the focus to the first hit, without pressing the button that receives it', async () => {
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
