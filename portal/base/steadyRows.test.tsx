import { expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { spendPress } from './press.ts'

function drawRows(count: number) {
  const screen = document.createElement('div')
  onTestFinished(() => screen.remove())
  screen.style.cssText = 'height: 400px; overflow: auto'
  screen.innerHTML = `<ul>${'<li><button style="height: 40px">Aprobar</button></li>'.repeat(count)}</ul>`
  screen.addEventListener('click', spendPress)
  document.body.append(screen)
  return { screen, rows: screen.querySelectorAll('li') }
}

test.each<[string, (screen: Element, pressed: Element) => void]>([
  ['a notice above it', (screen) => screen.prepend('Listo.')],
  ['its row, which goes', (_, pressed) => pressed.remove()],
  ['its row, which is sorted elsewhere', (_, pressed) => pressed.parentElement?.append(pressed)],
  ['its row, which loses its button', (_, pressed) => pressed.replaceChildren()],
])('the answer to a press moves no other row from under the hand: %s', async (_, answer) => {
  const { screen, rows } = drawRows(4)
  const [, pressed, next] = rows
  if (!pressed || !next) return
  const before = next.getBoundingClientRect().top
  await page.getByRole('button').nth(1).click()
  answer(screen, pressed)
  await expect.poll(() => next.getBoundingClientRect().top).toBe(before)
})

test('nor does the answer to its question, while the hand is on its way back', async () => {
  const { screen, rows } = drawRows(2)
  const question = document.createElement('div')
  question.role = 'dialog'
  question.innerHTML = '<button style="margin-top: 100px">Pagar</button>'
  question.onclick = () => question.remove()
  await page.getByRole('button').first().click()
  screen.append(question)
  const before = rows[1]?.getBoundingClientRect().top
  await page.getByRole('button', { name: 'Pagar' }).click()
  await userEvent.hover(screen)
  screen.prepend('Listo.')
  await expect.poll(() => rows[1]?.getBoundingClientRect().top).toBe(before)
})

test('the room under a short page goes with the notice that took it', async () => {
  const { screen } = drawRows(1)
  const notice = document.createElement('button')
  notice.append('Cerrar')
  notice.onclick = () => notice.remove()
  await page.getByRole('button').click()
  screen.prepend(notice)
  await expect.poll(() => screen.scrollTop).toBeGreaterThan(0)
  await page.getByRole('button', { name: 'Cerrar' }).click()
  await expect.poll(() => screen.scrollHeight).toBe(screen.clientHeight)
})
