/*
 * Checks the turn map in a browser, and the collecting of questions on plain data. The browser
 * test sums up the map as three numbers: the first, the current and the last tick. It polls for
 * them, since the map follows the scroll position with a delay.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { finishedAnswer, toolStep, userMessage } from '../messages.fixture.ts'
import { collectQuestions } from './collectQuestions.ts'
import { HundredRequests } from './TurnMap.gallery.tsx'

/**
 * Reads the number before the dot in a label such as `58. …`. A missing tick gives NaN.
 */
const numberOf = (tick?: Element | null) => Number.parseInt(tick?.ariaLabel ?? '', 10)

function rail() {
  const ticks = page.getByRole('button').elements()
  return [ticks[0], ticks.find((tick) => tick.ariaCurrent), ticks.at(-1)].map(numberOf)
}

test('the turn map shows the ticks around the current turn, and scrolls to a turn by click and by arrow key', async () => {
  await renderScreen(<HundredRequests />)
  await expect.poll(rail).toEqual([1, 1, 28])
  const transcript = page.getByTestId('transcript').element()
  // The range starts at index min(100 - 28, 98 - 14) = 72, so the ticks run from 73 to 100.
  transcript.scrollTop = 98 * 400
  await expect.poll(rail).toEqual([73, 99, 100])
  // A question counts as current even when its top is still 96 px below the top of the box.
  transcript.scrollTop = 59 * 400 - 96
  await expect.poll(rail).toEqual([46, 60, 73])

  await page.getByRole('button', { name: /^58\./ }).click()
  await expect.poll(() => transcript.scrollTop).toBe(57 * 400)
  await expect.poll(rail).toEqual([44, 58, 71])
  await userEvent.keyboard('{ArrowDown}')
  await expect.poll(rail).toEqual([45, 59, 72])
  expect(numberOf(document.activeElement)).toBe(59)
})

test('a question is marked if its own answers produced something, and a blank question has no tick', () => {
  // The PDF that follows the blank question must not mark the first one. The blank entry takes it
  // and is then left out.
  const entries = collectQuestions([
    userMessage(' El  PDF\nde mayo '),
    finishedAnswer(toolStep('generar_pdf', {}, { ok: false })),
    userMessage(' '),
    finishedAnswer(toolStep('generar_pdf')),
    userMessage('Otra vez'),
    finishedAnswer(toolStep('consola', { descarga: '/api/x' })),
    finishedAnswer(),
  ])
  expect(entries).toMatchObject([
    { text: 'El PDF de mayo', artifact: false },
    { text: 'Otra vez', artifact: true },
  ])
})
