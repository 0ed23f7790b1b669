import { expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { ignoreDoubleClick } from './press.ts'

function drawRows() {
  const screen = document.createElement('div')
  onTestFinished(() => screen.remove())
  screen.style.cssText = 'height: 400px; overflow: auto'
  screen.innerHTML = `<ul>${'<li><button style="height: 40px">Aprobar</button></li>'.repeat(4)}</ul>`
  screen.addEventListener('click', ignoreDoubleClick)
  document.body.append(screen)
  const [, pressed, next] = [...screen.querySelectorAll<Element>('li')] as [Element, Element, Element]
  return { screen, pressed, next }
}

test.each<[string, (screen: Element, pressed: Element) => void]>([
  ['a notice above it', (screen) => screen.prepend('Listo.')],
  ['its row, which goes', (_, pressed) => pressed.remove()],
  ['its row, which is sorted elsewhere', (_, pressed) => pressed.parentElement?.append(pressed)],
  ['its row, which loses its button', (_, pressed) => pressed.replaceChildren()],
])('the answer to a press moves no other row from under the hand: %s', async (_, answer) => {
  const { screen, pressed, next } = drawRows()
  const before = next.getBoundingClientRect().top
  await page.getByRole('button').nth(1).click()
  answer(screen, pressed)
  await expect.poll(() => next.getBoundingClientRect().top).toBe(before)
})

test('nor does the answer to its question, while the hand is on its way back', async () => {
  const { screen, next } = drawRows()
  const question = document.createElement('div')
  question.role = 'dialog'
  question.innerHTML = '<button style="margin-top: 100px">Pagar</button>'
  question.onclick = () => question.remove()
  await page.getByRole('button').nth(1).click()
  screen.append(question)
  const before = next.getBoundingClientRect().top
  await page.getByRole('button', { name: 'Pagar' }).click()
  await userEvent.hover(screen)
  screen.prepend('Listo.')
  await expect.poll(() => next.getBoundingClientRect().top).toBe(before)
})

test('nor is the next row pulled up when the pressed one is sorted behind it', async () => {
  const { pressed, next } = drawRows()
  const before = next.getBoundingClientRect().top
  await page.getByRole('button').nth(1).click()
  await page.getByRole('button').nth(2).hover()
  next.after(pressed)
  await new Promise(requestAnimationFrame)
  expect(next.getBoundingClientRect().top).toBe(before)
})

test('the last row leaves no room above it when its answer sorts it to the front', async () => {
  const { screen } = drawRows()
  await page.getByRole('button').last().click()
  const [list] = screen.children
  if (list?.lastElementChild) list.prepend(list.lastElementChild)
  await new Promise(requestAnimationFrame)
  expect(list?.children).toHaveLength(4)
})

test('what the next press itself closes leaves no room, though it is drawn a moment later', async () => {
  const { screen, pressed, next } = drawRows()
  await page.getByRole('button').nth(1).click()
  next.firstElementChild?.setAttribute('aria-expanded', 'false')
  next.addEventListener('click', (click) => {
    click.stopPropagation()
    setTimeout(() => pressed.remove(), 50)
  })
  await page.getByRole('button').nth(2).click()
  await expect.poll(() => pressed.isConnected).toBe(false)
  expect(screen.querySelectorAll('li')).toHaveLength(3)
})

test('the answer moves no row while the next ones are ticked', async () => {
  const { screen, next } = drawRows()
  await page.getByRole('button').nth(1).click()
  next.addEventListener('click', (click) => click.stopPropagation())
  await page.getByRole('button').nth(2).click()
  await page.getByRole('button').nth(3).hover()
  const last = screen.querySelectorAll('li')[3] as Element
  const before = last.getBoundingClientRect().top
  screen.prepend('Listo.')
  await new Promise(requestAnimationFrame)
  expect(last.getBoundingClientRect().top).toBe(before)
})

test('a press beside the rows of a dialog leaves them alone, whatever was pressed there before', async () => {
  const { screen } = drawRows()
  screen.role = 'dialog'
  screen.insertAdjacentHTML('afterbegin', '<button style="display: block">Guardar</button>')
  await page.getByRole('button', { name: 'Aprobar' }).first().click()
  await page.getByRole('button', { name: 'Guardar' }).click()
  screen.firstElementChild?.after('Listo.')
  await new Promise(requestAnimationFrame)
  expect(screen.scrollTop).toBe(0)
})

test.each<[string, () => unknown]>([
  ['the notice that took it', () => page.getByRole('button', { name: 'Cerrar' }).click()],
  ['the next turn of the wheel, which could not scroll up', () => dispatchEvent(new WheelEvent('wheel'))],
])('the room under a short page goes with %s', async (_, end) => {
  const { screen } = drawRows()
  const notice = document.createElement('button')
  notice.append('Cerrar')
  notice.onclick = () => notice.remove()
  await page.getByRole('button').first().click()
  screen.prepend(notice)
  await expect.poll(() => screen.scrollTop).toBeGreaterThan(0)
  await end()
  await expect.poll(() => screen.scrollHeight).toBe(screen.clientHeight)
})
