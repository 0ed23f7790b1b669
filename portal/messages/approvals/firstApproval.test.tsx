import { expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'

test('if the first approval appears while the user is in a page of the assistant, Enter only shows it', async () => {
  const frame = document.createElement('iframe')
  document.body.prepend(frame)
  onTestFinished(() => frame.remove())
  frame.focus()
  // Import the card only now, because the chat also loads it with the first approval.
  const { ApprovalCard } = await import('./ApprovalCard.tsx')
  const requests = fakeServer({
    'GET /api/approvals/a': { id: 'a', estado: 'pendiente', detalle: 'Importe: $ 4.000.000' },
  })
  await renderScreen(<ApprovalCard card={{ id: 'aprobacion', datos: { aprobacion: 'a', titulo: 'Pagar' } }} l="es" />)
  const confirm = page.getByRole('button', { name: 'Confirmar' })
  await expect.element(confirm).toBeEnabled()
  await userEvent.keyboard('{Tab}{Tab}')
  await expect.element(confirm).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByRole('region', { name: 'Datos por confirmar' })).toHaveFocus()
  expect(requests.filter(({ method }) => method === 'POST')).toEqual([])
})
