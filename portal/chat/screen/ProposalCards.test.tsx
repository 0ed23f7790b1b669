import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { Composer } from '../composer/Composer.tsx'
import { ProposalCards } from './ProposalCards.tsx'

test('dismissing a proposal moves the focus to the next one, and after the last one to the message field', async () => {
  const open = ['Reclamar lo vencido', 'Conciliar mayo'].map((titulo) => ({
    clave: titulo,
    titulo,
    por_que: '',
    categoria: 'caja',
    pedido: titulo,
  }))
  fakeServer({
    'GET /api/proposals': () => [...open],
    'POST /api/proposals/Reclamar%20lo%20vencido': () => ({ ok: open.shift() !== undefined }),
    'POST /api/proposals/Conciliar%20mayo': () => ({ ok: open.shift() !== undefined }),
  })
  await renderScreen(
    <>
      <Composer onSend={() => undefined} />
      <ProposalCards onResolve={vi.fn()} />
    </>,
  )
  const dismissButton = (title: string) =>
    page.getByRole('group', { name: title }).getByRole('button', { name: 'Ahora no' })
  await expect.element(dismissButton('Reclamar lo vencido')).toBeVisible()
  dismissButton('Reclamar lo vencido').element().focus()
  await userEvent.keyboard('{Enter}')
  await expect.element(dismissButton('Reclamar lo vencido')).not.toBeInTheDocument()
  await userEvent.tab()
  await userEvent.tab()
  await expect.element(dismissButton('Conciliar mayo')).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByRole('combobox', { name: 'Mensaje' })).toHaveFocus()
})
