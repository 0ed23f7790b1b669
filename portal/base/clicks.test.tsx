import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { ignoreClickForOldButton, ignoreDoubleClick } from './clicks.ts'
import { ignoreEarlyClicks } from './ignoreEarlyClicks.ts'

const movePointer = () => dispatchEvent(new MouseEvent('mousemove'))

/** Renders a button that starts an action. `respond` changes the screen before the next click. */
function renderAction(respond: (button: Element) => void) {
  // Otherwise the first click could count as a second one after the last test.
  movePointer()
  const screen = document.createElement('div')
  onTestFinished(() => screen.remove())
  screen.innerHTML = '<button>Aprobar</button>'
  document.body.append(screen)
  let startedCount = 0
  screen.addEventListener('click', () => {
    ignoreDoubleClick()
    startedCount += 1
  })
  return {
    clickAt(ms: number) {
      const click = new MouseEvent('click', { bubbles: true, detail: 1, clientX: 200, clientY: 200 })
      const button = screen.querySelector('button') as Element
      button.dispatchEvent(Object.defineProperty(click, 'timeStamp', { value: ms }))
      respond(button)
    },
    startedCount: () => startedCount,
  }
}

const showNextStep = (button: Element) => button.replaceChildren('Reembolsar')
const showNextRow = (button: Element) => button.replaceWith(button.cloneNode(true))
const keepButton = () => {}

function endActionAt(ms: number) {
  vi.spyOn(performance, 'now').mockReturnValue(ms)
  ignoreClickForOldButton()
}

test.each<[string, typeof showNextStep, number, (() => unknown) | undefined, number]>([
  ['ignored on the next step of the same record', showNextStep, 900, undefined, 1],
  ['ignored on the next record', showNextRow, 900, undefined, 1],
  ['ignored right after a slow action', showNextStep, 3200, () => endActionAt(3000), 1],
  ['valid on the same button', keepButton, 900, undefined, 2],
  ['valid after more than a second', showNextStep, 1100, undefined, 2],
  ['valid if the pointer has moved', showNextRow, 900, movePointer, 2],
  ['valid if the user has scrolled', showNextRow, 900, () => dispatchEvent(new WheelEvent('wheel')), 2],
])('a second click at the same place is %s', (_, respond, ms, beforeSecondClick, count) => {
  const { clickAt, startedCount } = renderAction(respond)
  clickAt(0)
  beforeSecondClick?.()
  clickAt(ms)
  expect(startedCount()).toBe(count)
})

function renderRows() {
  // Otherwise the first click could count as a second one after the last test. A click by code has no count.
  document.body.click()
  const list = document.createElement('div')
  onTestFinished(() => list.remove())
  list.innerHTML = '<p><button>Quitar</button></p>'.repeat(3)
  list.addEventListener('click', ({ target }) => (target as Element).closest('p')?.remove())
  document.body.append(list)
  return list
}

test('a double click on the button of a row removes only that row', async () => {
  const list = renderRows()
  await page.getByRole('button').first().dblClick()
  expect(list.children).toHaveLength(2)
})

test.each([
  ['with a mouse', 0, [1, 2, 3]],
  ['on an iPhone, which counts each tap as a first click', 5, [1, 1, 1]],
])('a user who clicks steadily to remove several rows loses only the second click %s', (_, touchPoints, counts) => {
  vi.spyOn(navigator, 'maxTouchPoints', 'get').mockReturnValue(touchPoints)
  const list = renderRows()
  const remaining = counts.map((detail, index) => {
    for (const type of ['mousedown', 'click']) {
      const event = new MouseEvent(type, { bubbles: true, detail, clientX: 200, clientY: 200 })
      Object.defineProperty(event, 'timeStamp', { value: index * 300 })
      list.querySelector('button')?.dispatchEvent(event)
    }
    return list.children.length
  })
  expect(remaining).toEqual([2, 2, 1])
})

test('the second tap of a double tap is ignored on an iPhone too, which counts it as a first click', () => {
  vi.spyOn(navigator, 'maxTouchPoints', 'get').mockReturnValue(5)
  const { clickAt, startedCount } = renderAction(keepButton)
  clickAt(10_000)
  clickAt(10_200)
  expect(startedCount()).toBe(1)
  clickAt(10_900)
  expect(startedCount()).toBe(2)
})

test.each([
  // If the user clicks the label of a switch, the browser clicks the switch as well, which starts the action.
  ['turns a switch back', 'input', '<label><input type="checkbox"> Avisarme</label>', 'label'],
  ['reaches what a dialog had covered', '[data-overlay]', '<div data-overlay></div><button>Ver</button>', 'button'],
])('a second click at the same place %s', (_, firstTarget, content, secondTarget) => {
  movePointer()
  const screen = document.createElement('div')
  onTestFinished(() => screen.remove())
  screen.innerHTML = content
  document.body.append(screen)
  const clickOn = (target: string) => {
    const click = new MouseEvent('click', { bubbles: true, cancelable: true, detail: 1, clientX: 200 })
    screen.querySelector(target)?.dispatchEvent(click)
    return click
  }
  clickOn(firstTarget)
  ignoreDoubleClick()
  expect(clickOn(secondTarget).defaultPrevented).toBe(false)
})

test.each([
  ['ignores the second click of a double click on a context menu', 'mouse', 0, 150, 0],
  ['accepts a click after the user has closed the menu with Escape', 'mouse', 0, 700, 1],
  ['accepts a quick click beside an item that the user has just clicked', 'mouse', 40, 150, 1],
  ['accepts a tap after a long press', 'touch', 0, 0, 1],
])('a button that pays %s', (_, pointerType, distance, ms, count) => {
  const button = document.createElement('button')
  onTestFinished(() => button.remove())
  document.body.append(button)
  ignoreEarlyClicks(button)
  const pay = vi.fn()
  button.addEventListener('click', pay)
  button.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true }))
  const position = { bubbles: true, clientX: 300, clientY: 300 }
  const closing = new PointerEvent('pointerover', { ...position, pointerType })
  button.dispatchEvent(closing)
  const click = new MouseEvent('click', { ...position, clientX: 300 + distance, detail: 1 })
  button.dispatchEvent(Object.defineProperty(click, 'timeStamp', { value: closing.timeStamp + ms }))
  expect(pay).toHaveBeenCalledTimes(count)
})
