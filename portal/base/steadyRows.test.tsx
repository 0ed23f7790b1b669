import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { spendPress } from './press.ts'

test.each<[string, (screen: Element, pressed: Element) => void]>([
  ['a notice above it', (screen) => screen.prepend('Listo.')],
  ['its row, which goes', (_, pressed) => pressed.remove()],
  ['its row, which is sorted elsewhere', (_, pressed) => pressed.parentElement?.append(pressed)],
  ['its row, which loses its button', (_, pressed) => pressed.replaceChildren()],
])('the answer to a press moves no other row from under the hand: %s', async (_, answer) => {
  const screen = document.createElement('div')
  onTestFinished(() => screen.remove())
  screen.style.cssText = 'height: 400px; overflow: auto'
  screen.innerHTML = `<ul>${'<li><button style="height: 40px">Aprobar</button></li>'.repeat(4)}</ul>`
  screen.addEventListener('click', spendPress)
  document.body.append(screen)
  const [, pressed, next] = screen.querySelectorAll('li')
  if (!pressed || !next) return
  const before = next.getBoundingClientRect().top
  await page.getByRole('button').nth(1).click()
  answer(screen, pressed)
  await expect.poll(() => next.getBoundingClientRect().top).toBe(before)
})

test('the room under a short page goes with the notice that took it', async () => {
  const screen = document.createElement('div')
  onTestFinished(() => screen.remove())
  screen.style.cssText = 'height: 400px; overflow: auto'
  screen.innerHTML = '<ul><li><button>Aprobar</button></li></ul>'
  const notice = document.createElement('button')
  notice.append('Cerrar')
  notice.onclick = () => notice.remove()
  screen.querySelector('button')?.addEventListener('click', spendPress)
  document.body.append(screen)
  await page.getByRole('button').click()
  screen.prepend(notice)
  await expect.poll(() => screen.scrollTop).toBeGreaterThan(0)
  await page.getByRole('button', { name: 'Cerrar' }).click()
  await expect.poll(() => screen.scrollHeight).toBe(screen.clientHeight)
})
