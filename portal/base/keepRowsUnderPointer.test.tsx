import { expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { runUserAction, sendWrite } from '#core/api/write.ts'
import { ignoreDoubleClick } from './clicks.ts'

function renderRows() {
  const screen = document.createElement('div')
  onTestFinished(() => screen.remove())
  screen.style.cssText = 'height: 400px; overflow: auto'
  screen.innerHTML = `<ul>${'<li><button style="height: 40px">Aprobar</button></li>'.repeat(4)}</ul>`
  screen.addEventListener('click', ignoreDoubleClick)
  document.body.append(screen)
  const [, clicked, next] = [...screen.querySelectorAll<Element>('li')] as [Element, Element, Element]
  return { screen, clicked, next }
}

test.each<[string, (screen: Element, clicked: Element) => void]>([
  ['a message appears above the list', (screen) => screen.prepend('Listo.')],
  ['the clicked row is removed', (_, clicked) => clicked.remove()],
  ['the clicked row is sorted elsewhere', (_, clicked) => clicked.parentElement?.append(clicked)],
  ['the clicked row loses its button', (_, clicked) => clicked.replaceChildren()],
])('the row under the pointer stays there after the response to a click: %s', async (_, respond) => {
  const { screen, clicked, next } = renderRows()
  const before = next.getBoundingClientRect().top
  await page.getByRole('button').nth(1).click()
  respond(screen, clicked)
  await expect.poll(() => next.getBoundingClientRect().top).toBe(before)
})

test('the row also stays if the click was confirmed in a dialog and the pointer is still on its way back', async () => {
  const { screen, next } = renderRows()
  const dialog = document.createElement('div')
  dialog.role = 'dialog'
  dialog.innerHTML = '<button style="margin-top: 100px">Pagar</button>'
  dialog.onclick = () => dialog.remove()
  await page.getByRole('button').nth(1).click()
  screen.append(dialog)
  const before = next.getBoundingClientRect().top
  await page.getByRole('button', { name: 'Pagar' }).click()
  // The pointer crosses the rest of the page.
  await userEvent.hover(document.body, { position: { x: 5, y: 500 } })
  await userEvent.hover(screen)
  screen.prepend('Listo.')
  await expect.poll(() => next.getBoundingClientRect().top).toBe(before)
})

test('the next row does not move up when the clicked row is sorted behind it', async () => {
  const { clicked, next } = renderRows()
  const before = next.getBoundingClientRect().top
  await page.getByRole('button').nth(1).click()
  await page.getByRole('button').nth(2).hover()
  next.after(clicked)
  await new Promise(requestAnimationFrame)
  expect(next.getBoundingClientRect().top).toBe(before)
})

test('no placeholder appears above the last row when the response sorts it to the front', async () => {
  const { screen } = renderRows()
  await page.getByRole('button').last().click()
  const [list] = screen.children
  if (list?.lastElementChild) list.prepend(list.lastElementChild)
  await new Promise(requestAnimationFrame)
  expect(list?.children).toHaveLength(4)
})

test('a row that the next click itself closes leaves no placeholder, even if it disappears a moment later', async () => {
  const { screen, clicked, next } = renderRows()
  await page.getByRole('button').nth(1).click()
  next.firstElementChild?.setAttribute('aria-expanded', 'false')
  next.addEventListener('click', (click) => {
    click.stopPropagation()
    setTimeout(() => clicked.remove(), 50)
  })
  await page.getByRole('button').nth(2).click()
  await expect.poll(() => clicked.isConnected).toBe(false)
  expect(screen.querySelectorAll('li')).toHaveLength(3)
})

test('the response moves no row while the user ticks further rows', async () => {
  const { screen, next } = renderRows()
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

test('after a further click outside the rows, a late response still moves no row', async () => {
  const { screen, clicked, next } = renderRows()
  const filter = document.createElement('button')
  filter.append('Filtrar')
  screen.after(filter)
  onTestFinished(() => filter.remove())
  const check = Promise.withResolvers<void>()
  const write = () => check.promise.then(() => sendWrite(async () => {}, 'POST', {}))
  screen.addEventListener('click', () => runUserAction(write), { once: true })
  await page.getByRole('button').nth(1).click()
  await page.getByRole('button', { name: 'Filtrar' }).click()
  // The write is sent only now, because it first checks for changes by colleagues.
  check.resolve()
  await page.getByRole('button').nth(2).hover()
  const before = next.getBoundingClientRect().top
  await new Promise((end) => setTimeout(end, 1100))
  const higherRow = document.createElement('li')
  higherRow.style.height = '80px'
  for (const respond of [() => screen.prepend('Listo.'), () => clicked.before(higherRow), () => clicked.remove()]) {
    respond()
    await new Promise(requestAnimationFrame)
    expect(next.getBoundingClientRect().top).toBe(before)
  }
})

test.each<[string, number, (list: Element) => void]>([
  ['replaced by a short one', 0, (list) => list.replaceChildren(document.createElement('li'))],
  ['in another order', 60, (list) => list.append(...[...list.children].reverse())],
  ['without its first rows', 0, (list) => list.replaceChildren(...[...list.children].slice(3))],
])('after a click on a slow filter, no scroll and no gap when the list is %s', async (_, scrollTop, filter) => {
  const { screen } = renderRows()
  const [list] = screen.children as unknown as [Element]
  list.append(...[...list.children, ...list.children].map((row) => row.cloneNode(true)))
  await page.getByRole('button').nth(1).click()
  document.body.click()
  screen.scrollTop = 60
  await page.getByRole('button').nth(4).hover()
  await new Promise((end) => setTimeout(end, 1100))
  filter(list)
  await new Promise(requestAnimationFrame)
  expect([screen.scrollTop, screen.querySelectorAll('[style*=hidden]').length]).toEqual([scrollTop, 0])
})

test('after a click outside the rows, a new message does not scroll the dialog, even if a row was clicked before', async () => {
  const { screen } = renderRows()
  screen.role = 'dialog'
  screen.insertAdjacentHTML('afterbegin', '<button style="display: block">Guardar</button>')
  await page.getByRole('button', { name: 'Aprobar' }).first().click()
  await page.getByRole('button', { name: 'Guardar' }).click()
  screen.firstElementChild?.after('Listo.')
  await new Promise(requestAnimationFrame)
  expect(screen.scrollTop).toBe(0)
})

test.each<[string, () => unknown]>([
  ['with the message that needed it', () => page.getByRole('button', { name: 'Cerrar' }).click()],
  [
    'when the user turns the mouse wheel, which could not scroll up otherwise',
    () => dispatchEvent(new WheelEvent('wheel')),
  ],
])('the extension of a short page is removed %s', async (_, end) => {
  const { screen } = renderRows()
  const notice = document.createElement('button')
  notice.append('Cerrar')
  notice.onclick = () => notice.remove()
  await page.getByRole('button').first().click()
  screen.prepend(notice)
  await expect.poll(() => screen.scrollTop).toBeGreaterThan(0)
  await end()
  await expect.poll(() => screen.scrollHeight).toBe(screen.clientHeight)
})
