import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { SecretInput } from '#kit/fields/SecretInput.tsx'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { readVistaState } from '../vistaSupport.ts'
import { VistaFrame } from './VistaFrame.tsx'

beforeEach(() => {
  // The test server does not have this page. The real observer would report that its request failed.
  vi.stubGlobal(
    'PerformanceObserver',
    class {
      observe() {}
      disconnect() {}
    },
  )
})

const frames = () => [...document.querySelectorAll('iframe')]

/** Simulates a message from the newest version of the page. */
function sendFromPage(fields: object) {
  const event = new MessageEvent('message', { data: { ...fields, id: 'w' } })
  // Firefox's constructor rejects the window of a sandboxed frame.
  dispatchEvent(Object.defineProperty(event, 'source', { value: frames().at(-1)?.contentWindow }))
}

test('a page that asks for a reload whenever it loads is shown, and not reloaded forever', async () => {
  fakeServer({ 'GET /api/widgets/w/vista': () => new Response('') })
  // Stop the clock, so that the page asks at once even on a slow machine.
  vi.spyOn(performance, 'now').mockReturnValue(0)
  await renderScreen(<VistaFrame id="w" title="Vista" />)
  const versions = () => frames().map((frame) => frame.getAttribute('src'))
  const ask = () => sendFromPage({ type: 'brivok-vista-refresh' })
  ask()
  await expect.poll(() => frames().map(({ inert }) => inert)).toEqual([false])
  expect(versions()).toEqual(['/api/widgets/w/vista'])
  ask()
  await expect.poll(versions).toEqual(['/api/widgets/w/vista?_r=1'])
  ask()
  await expect.poll(() => frames().map(({ inert }) => inert)).toEqual([false])
  expect(versions()).toEqual(['/api/widgets/w/vista?_r=1'])
})

test('a message from a page stays within the page, so that it cannot cover a button of the portal', async () => {
  fakeServer({ 'GET /api/widgets/w/vista': () => new Response('') })
  await renderScreen(<VistaFrame id="w" title="Vista" alto={160} />)
  await expect.poll(() => frames().map(({ inert }) => inert)).toEqual([false])
  sendFromPage({ type: 'brivok-vista-toast', message: 'Copiado' })
  const notice = page.getByText('Copiado')
  await expect.element(notice).toBeVisible()
  const [inner, outer] = [notice.element(), frames()[0] as Element].map((element) => element.getBoundingClientRect())
  expect(inner?.top).toBeGreaterThan(outer?.top as number)
  expect(inner?.bottom).toBeLessThan(outer?.bottom as number)
})

test('a page that is removed by a sign-out does not store its state afterwards', async () => {
  fakeServer({ 'GET /api/widgets/w/vista': () => new Response('') })
  const screen = await renderScreen(<VistaFrame id="w" title="Vista" />)
  const save = (sales: number) => sendFromPage({ type: 'brivok-vista-state-save', state: { sales } })
  save(1)
  await expect.poll(() => readVistaState('w')).toEqual({ sales: 1 })
  save(2)
  await screen.unmount()
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(readVistaState('w')).toEqual({ sales: 1 })
})

test('if the server rejects a page, its error message shows, and a retry loads the page again', async () => {
  const requests = fakeServer({ 'GET /api/widgets/w/vista': errorResponse(500, 'La vista falló.') })
  await renderScreen(<VistaFrame id="w" title="Vista" filtros={{ periodo: '7d' }} />)
  await expect.element(page.getByRole('alert')).toMatchTextContent('La vista falló.')
  expect(document.querySelector('iframe')).toBeNull()

  await page.getByRole('button', { name: 'Volver a intentar' }).click()
  await expect.poll(() => requests.map(({ query }) => String(query))).toEqual(['periodo=7d', 'periodo=7d&_r=1'])
})

test('while the user is in a field for a password or private key, there is no page that could take the keyboard', async () => {
  fakeServer({ 'GET /api/widgets/w/vista': () => new Response('') })
  // Even a browser that protects the focus lets a page take it after a click there.
  const features = () => ['focus-without-user-activation']
  Object.defineProperty(document, 'featurePolicy', { value: { features }, configurable: true })
  await renderScreen(
    <>
      <input aria-label="Clave" type="password" />
      <input aria-label="Clave nueva" type="password" />
      <SecretInput aria-label="Llave privada" multiline value="" onChange={() => {}} />
      <input aria-label="Mensaje" />
      <VistaFrame id="w" title="Vista" />
    </>,
  )
  const countFrames = () => document.querySelectorAll('iframe').length
  await expect.poll(countFrames).toBe(1)
  for (const [label, frames] of [
    ['Clave', 0],
    ['Clave nueva', 0],
    ['Llave privada', 0],
    ['Mensaje', 1],
  ] as const) {
    await page.getByLabelText(label, { exact: true }).click()
    await expect.poll(countFrames).toBe(frames)
  }
})
