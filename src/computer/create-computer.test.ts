import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ComputerState } from '#core/desktopBridge.ts'
import { createComputer } from './create-computer.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const TASK_FAILED = 'No pudimos completar la acción. Revisá el archivo, el sitio y que la app siga abierta.'
const sites = { dominios: ['tienda.example'] }
const windowChoosing = (...paths: string[]) => ({ chooseFiles: async () => paths, isClosed: () => false })
const clickTask = (id: string) => ({ id, accion: { accion: 'clic', selector: `#${id}` } })
const nextPoll = () => vi.advanceTimersByTimeAsync(1000)

function setUp() {
  const sent: Array<{ step: string; body: object }> = []
  const clicks: Array<{ stop: AbortSignal; finish(result: object): void }> = []
  const published: ComputerState[] = []
  const close = vi.fn()
  const waitForUser = vi.fn(async () => {})
  let tokens = 0
  const server: Record<string, () => Response | Promise<Response>> = {
    register: () => Response.json({ token: `t${++tokens}` }),
  }
  const computer = createComputer({
    serverUrl: 'https://server.example',
    fetchRemote: (url, { body, signal } = {}) =>
      new Promise((resolve, reject) => {
        const step = url.replace('https://server.example/api/computer/', '')
        sent.push({ step, body: JSON.parse(String(body)) })
        signal?.addEventListener('abort', reject)
        Promise.try(server[step] ?? (() => Response.json({}))).then(resolve, reject)
      }),
    resolve: async () => ['203.0.113.7'],
    createBrowser: () => ({
      navigate: vi.fn(),
      waitForUser,
      act: (_action, stop) => new Promise((finish) => clicks.push({ stop, finish })),
      close,
    }),
    runOffice: (path) => Promise.reject(new Error(`Cannot read ${path}`)),
    openPath: async () => 'No application',
    onState: (state) => published.push(state),
  })
  function offerTask(tarea: { id: string; accion: object }, activas = [tarea.id]) {
    server.poll = () => Response.json({ tarea, activas })
    return nextPoll()
  }
  const bodies = (step: string) => sent.filter((request) => request.step === step).map(({ body }) => body)
  return { computer, server, offerTask, bodies, clicks, close, waitForUser, published: () => published.at(-1) }
}

test('the server receives names and ids, but no paths and no reasons of failed tasks', async () => {
  const { computer, offerTask, bodies } = setUp()
  const { archivos } = await computer.enable(sites, windowChoosing('/home/ana/Informe.docx'))
  const id = archivos[0]?.id
  expect(bodies('register')).toEqual([{ ...sites, archivos: [{ id, nombre: 'Informe.docx' }], office: true }])
  await offerTask({ id: 'a', accion: { accion: 'leer_office', archivo: id } })
  await offerTask({ id: 'b', accion: { accion: 'abrir_archivo', archivo: id } })
  await offerTask({ id: 'c', accion: { accion: 'abrir_archivo', archivo: 'ajeno' } })
  expect(bodies('result')).toEqual(['a', 'b', 'c'].map((id) => ({ token: 't1', id, error: TASK_FAILED })))
})

test('the assistant gets no screenshot while the user clicks a PIN on an on-screen keyboard', async () => {
  const { computer, offerTask, clicks: actions, waitForUser } = setUp()
  await computer.enable(sites, windowChoosing())
  const pause = Promise.withResolvers<void>()
  waitForUser.mockReturnValue(pause.promise)
  await offerTask({ id: 'a', accion: { accion: 'captura' } })
  expect(actions).toHaveLength(0)
  pause.resolve()
  await nextPoll()
  expect(actions).toHaveLength(1)
})

test('the assistant cannot work on the site on which its actions are approved', async () => {
  const { computer } = setUp()
  for (const site of ['Server.example', 'server.example.', 'www.server.example'])
    await expect(computer.enable({ dominios: [site] }, windowChoosing())).rejects.toThrow('El sitio de BRIVOK')
})

test('one task runs at a time, and a cancelled one ends at once', async () => {
  const { computer, offerTask, bodies, clicks, published } = setUp()
  await computer.enable(sites, windowChoosing())
  await offerTask(clickTask('a'))
  await offerTask(clickTask('b'), ['a', 'b'])
  expect([clicks.length, published()?.ocupada]).toEqual([1, true])

  await offerTask(clickTask('b'))
  expect(clicks.map(({ stop }) => stop.aborted)).toEqual([true, false])
  clicks[0]?.finish({ hecho: true })
  await nextPoll()
  expect(bodies('result')).toEqual([{ token: 't1', id: 'a', error: TASK_FAILED }])
  expect(published()?.ocupada).toBe(true)
})

test("if a task's result was lost, it is sent again and the task does not run again", async () => {
  const { computer, server, offerTask, bodies, clicks, published } = setUp()
  await computer.enable(sites, windowChoosing())
  server.result = () => Promise.reject(new Error('offline'))
  await offerTask(clickTask('a'))
  clicks[0]?.finish({ hecho: true })
  await nextPoll()
  expect([clicks.length, published()?.ocupada]).toEqual([1, false])
  expect(bodies('result')).toEqual(Array(2).fill({ token: 't1', id: 'a', resultado: { hecho: true } }))
})

test('ending the access stops the task, closes the window, revokes the access and sends nothing more', async () => {
  const { computer, offerTask, bodies, clicks, close, published } = setUp()
  await computer.enable(sites, windowChoosing('/a.docx'))
  await offerTask(clickTask('a'))
  await computer.disable()
  clicks[0]?.finish({ hecho: true })
  await nextPoll()
  expect([clicks[0]?.stop.aborted, close.mock.calls.length]).toEqual([true, 1])
  expect([bodies('poll').length, bodies('result'), bodies('revoke')]).toEqual([1, [], [{ token: 't1' }]])
  expect(published()).toEqual({ habilitada: false, ocupada: false, archivos: [], dominios: [], error: null })
})

test.for<[string, () => Response | Promise<Response>]>([
  ['gets no response', () => new Promise(() => {})],
  ['reports an expired session', () => Response.json({ error: 'Sesión requerida' }, { status: 401 })],
  ['does not return JSON', () => new Response('<html>')],
  ['does not list the active tasks', () => Response.json({ tarea: null })],
])('a poll that %s ends the access, and the next enable clears the error', async ([, respond]) => {
  const { computer, server, offerTask, bodies, published } = setUp()
  await computer.enable(sites, windowChoosing())
  await offerTask(clickTask('a'))
  server.poll = respond
  await vi.advanceTimersByTimeAsync(9000)
  expect(published()).toMatchObject({
    habilitada: false,
    error: 'Se cortó la conexión. El acceso quedó deshabilitado.',
  })
  expect(bodies('poll')).toHaveLength(2)
  expect(await computer.enable(sites, windowChoosing())).toMatchObject({ habilitada: true, error: null })
})

test('the access remains if the program was blocked, for example by a dialog, while a response arrived', async () => {
  const { computer, server, published } = setUp()
  await computer.enable(sites, windowChoosing())
  const read = Promise.withResolvers<void>()
  server.poll = () => read.promise.then(() => Response.json({ activas: [], tarea: null }))
  await nextPoll()
  // After the program was blocked, every due timer runs once before any response is handled.
  vi.runOnlyPendingTimers()
  read.resolve()
  await nextPoll()
  expect(published()).toMatchObject({ habilitada: true, error: null })
})

test('enabling access fails with a message if nothing is chosen, the window is closed or the server rejects it', async () => {
  const { computer, server } = setUp()
  await expect(computer.enable({ dominios: [] }, windowChoosing('/a.docx.exe'))).rejects.toThrow(
    'Elegí archivos o sitios para habilitar.',
  )
  await expect(computer.enable(sites, { ...windowChoosing(), isClosed: () => true })).rejects.toThrow(
    'El acceso se canceló.',
  )
  server.register = () => Response.json({ error: 'Sin permiso.' }, { status: 403 })
  await expect(computer.enable(sites, windowChoosing())).rejects.toThrow('Sin permiso.')
  server.register = () => Promise.reject(new Error('net::ERR_FAILED'))
  await expect(computer.enable(sites, windowChoosing())).rejects.toThrow('No pudimos conectar esta computadora.')
  expect(computer.state().habilitada).toBe(false)
})

test('no access remains after two simultaneous enables, or after a disable during the registration', async () => {
  const { computer, server, bodies } = setUp()
  const both = await Promise.allSettled([
    computer.enable(sites, windowChoosing()),
    computer.enable(sites, windowChoosing()),
  ])
  expect(both.map(({ status }) => status)).toEqual(['rejected', 'fulfilled'])

  server.register = () => computer.disable().then(() => Response.json({ token: 'late' }))
  await expect(computer.enable(sites, windowChoosing())).rejects.toThrow('El acceso se canceló.')
  await nextPoll()
  expect([bodies('revoke'), bodies('poll')]).toEqual([[{ token: 't1' }, { token: 'late' }], []])
})
