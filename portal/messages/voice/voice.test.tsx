import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { ListenButton } from './ListenButton.tsx'
import { speechText } from './speechText.ts'

const listen = page.getByRole('button', { name: 'Escuchar' })
const stop = page.getByRole('button', { name: 'Detener la lectura' })

async function twoAnswers() {
  const spoken: SpeechSynthesisUtterance[] = []
  vi.spyOn(speechSynthesis, 'speak').mockImplementation((utterance) => void spoken.push(utterance))
  const screen = await renderScreen(['**Uno**', 'Dos'].map((text) => <ListenButton key={text} text={text} l="es" />))
  return { spoken, screen }
}

test.each([
  ['## Total\n> **$ 5** en `caja`, [ver](https://a.test) ![foto](b.png)', 'Total $ 5 en caja, ver'],
  ['```sql\nselect 1\n```\nhttps://a.test/x', ''],
  ['a'.repeat(20_000), 'a'.repeat(12_000)],
])('what is read aloud of an answer: case %#', (text, said) => {
  expect(speechText(text)).toBe(said)
})

test('a late recording is not played over a newer one, and a stopped recording is released', async () => {
  const late = Promise.withResolvers<Response>()
  fakeServer({ 'POST /api/voz': vi.fn(async () => new Response('dos')).mockReturnValueOnce(late.promise) })
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  vi.spyOn(HTMLMediaElement.prototype, 'onerror', 'set').mockImplementation(() => {})
  const released = vi.spyOn(URL, 'revokeObjectURL')
  const { spoken } = await twoAnswers()
  await listen.first().click()
  await listen.click()
  await expect.poll(() => play).toHaveBeenCalled()
  late.resolve(new Response('uno'))
  expect(released).not.toHaveBeenCalled()

  await stop.click()
  await expect.poll(() => released).toHaveBeenCalledOnce()
  expect([play.mock.calls.length, spoken.length, listen.elements().length]).toEqual([1, 0, 2])
})

test("the system's voice is used if a recording is invalid or the server has no voice, which is then not asked again", async () => {
  const responses = [new Response('no es audio'), errorResponse(401)(), errorResponse(501)()]
  const requests = fakeServer({ 'POST /api/voz': () => responses.shift() })
  const { spoken, screen } = await twoAnswers()
  for (const reading of [1, 2, 3, 4]) {
    await expect.element(stop).not.toBeInTheDocument()
    await listen.first().click()
    await expect.poll(() => spoken.length).toBe(reading)
    if (reading < 4) spoken.at(-1)?.dispatchEvent(new Event('end'))
  }
  expect(requests).toHaveLength(3)
  expect([spoken[0]?.text, spoken[0]?.lang]).toEqual(['Uno', 'es-AR'])

  const cancel = vi.spyOn(speechSynthesis, 'cancel')
  await screen.unmount()
  expect(cancel).toHaveBeenCalledOnce()
})

test('a reload of the page ends the reading', async () => {
  fakeServer({ 'POST /api/voz': errorResponse(501) })
  const { spoken } = await twoAnswers()
  await listen.first().click()
  await expect.poll(() => spoken).toHaveLength(1)
  const cancel = vi.spyOn(speechSynthesis, 'cancel')
  dispatchEvent(new PageTransitionEvent('pagehide'))
  expect(cancel).toHaveBeenCalledOnce()
})
