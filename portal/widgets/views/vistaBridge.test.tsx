import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { useViewQuestions, type ViewQuestion } from '#conversations/viewQuestions.ts'
import { readVistaState } from '../vistaSupport.ts'
import { PageFrame } from './PageFrame.tsx'
import { answerPage } from './vistaBridge.ts'

const hostOf = () => ({ id: 'w', resize: vi.fn(), reload: vi.fn(), notify: vi.fn() })
const messageOf = (name: string, fields: object) => ({ type: `brivok-vista-${name}`, id: 'w', ...fields })

/** Saves what it is told as its state, and sends what it is given. */
const ECHO = `<script>
  addEventListener('message', ({ data }) => {
    const saved = { type: 'brivok-vista-state-save', id: 'w', state: { mode: data.mode } }
    if (data.type !== 'brivok-vista-state') parent.postMessage(data.mode ? saved : data, '*')
  })
</script>`

function Dock({ heard }: { heard: ViewQuestion[] }) {
  useViewQuestions((question) => heard.push(question) > 0 && question.autoSend)
  return <button type="button">Portal</button>
}

afterEach(() => {
  delete document.documentElement.dataset.brivokTheme
})

test('a page follows the theme, is heard only from its own frame, and sends only with the focus after a click', async () => {
  const [host, heard] = [hostOf(), [] as ViewQuestion[]]
  await render(
    <>
      <Dock heard={heard} />
      <PageFrame title="Vista" srcDoc={ECHO} host={host} onArrived={() => {}} />
    </>,
  )
  await expect.poll(() => readVistaState('w')).toEqual({ mode: 'light' })
  document.documentElement.dataset.brivokTheme = 'dark'
  await expect.poll(() => readVistaState('w')).toEqual({ mode: 'dark' })

  const frame = document.querySelector('iframe') as HTMLIFrameElement
  const active = vi.spyOn(UserActivation.prototype, 'isActive', 'get')
  async function ask(prompt: string, activated: boolean) {
    active.mockReturnValue(activated)
    frame.contentWindow?.postMessage(messageOf('ask', { prompt }), '*')
    await expect.poll(() => heard.at(-1)?.prompt).toBe(prompt)
  }
  postMessage(messageOf('ask', { prompt: 'de otra ventana' }), '*')
  frame.contentWindow?.postMessage(messageOf('ask', { prompt: 'de otro widget', id: 'x' }), '*')
  await page.getByRole('button').click()
  await ask('tras un clic afuera', true)
  frame.focus()
  await ask('sin clic', false)
  await ask('tras un clic adentro', true)
  expect(heard.map(({ autoSend }) => autoSend)).toEqual([false, false, true])
  expect(host.notify.mock.calls.map(([{ message }]) => message)).toEqual([
    'Cargado en el asistente',
    'Cargado en el asistente',
    'Consultando al asistente…',
  ])
})

test.each([
  ['download', { content: 'a' }, true, 'Descargando datos.csv', 'datos.csv'],
  [
    'download',
    { content: 'a', filename: '../informe:final?.csv' },
    true,
    'Descargando _informe_final_.csv',
    '_informe_final_.csv',
  ],
  ['download', { content: 'a', filename: 'pago.csv.bat' }, true, 'Descargando pago.csv.bat.txt', 'pago.csv.bat.txt'],
  ['download', { content: 'a' }, false, 'No pudimos descargar el archivo', undefined],
  ['download', { content: 5 }, true, undefined, undefined],
  ['copy', { text: 'CBU' }, true, 'Copiado al portapapeles', 'CBU'],
  ['copy', { text: 'CBU' }, false, 'No pudimos copiar al portapapeles', undefined],
  ['ask', { prompt: 'Nadie la envía' }, true, 'Cargado en el asistente', undefined],
  ['ask', { prompt: '  ' }, true, undefined, undefined],
  ['toast', { message: 'a'.repeat(300) }, false, 'a'.repeat(180), undefined],
])('%s %j, by the user: %s', async (name, fields, byUser, notice, handedOut) => {
  const out: string[] = []
  vi.spyOn(navigator.clipboard, 'writeText').mockImplementation(async (text) => void out.push(text))
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    out.push(this.download)
  })
  const host = hostOf()
  answerPage(messageOf(name, fields), { ...host, byUser })
  await expect.poll(() => host.notify.mock.lastCall?.[0].message).toBe(notice)
  expect(out[0]).toBe(handedOut)
})

test('a height is rounded up and kept within bounds', () => {
  const host = hostOf()
  for (const height of [10, 500.2, 9000, '700']) answerPage(messageOf('height', { height }), { ...host, byUser: false })
  expect(host.resize.mock.calls.flat()).toEqual([120, 501, 6000])
})
