import { beforeEach, expect, test, vi } from 'vitest'
import type { HistoryPage } from '#core/chat/historyRecords.ts'
import {
  advanceTimersUntil,
  advanceTimersUntilSettled,
  connectToDemoServer,
  type DemoLink,
  installFakeTimers,
  transcriptLines,
} from './chat.fixture.ts'
import { conversationStore, getConversation } from './conversationStore.ts'
import {
  forgetConversation,
  loadConversation,
  loadOlderMessages,
  refreshConversation,
  refreshConversationWhenIdle,
  resumeIfRunning,
} from './loading.ts'
import { resetChat } from './resetChat.ts'
import { sendMessage } from './sending.ts'
import { createQueueActions, getSendQueue } from './sendQueue.ts'
import { assignStreamSlots, markConversationVisible } from './streamSlots.ts'

installFakeTimers()

const BEGUN = 'Empiezo por el stock. [tool ver_stock]'
const WHOLE = `${BEGUN} [tool ver_compras] Listo: revisé el stock y las compras.`

let server: DemoLink
let id: string

beforeEach(async () => {
  server = await connectToDemoServer()
  id = server.id
})

const sendFromElsewhere = (text: string) =>
  server.request(`/api/conversations/${id}/chat`, { method: 'POST', body: JSON.stringify({ text }) })
const untilBegun = () => advanceTimersUntil(() => transcriptLines(id).at(-1) === BEGUN)

/** Holds back the response to the next request for the history until the returned function is called. */
function delayHistory(path = /conversations\/[^/]+$/) {
  const { promise, resolve } = Promise.withResolvers<void>()
  server.once(path, async (pass) => {
    const response = await pass()
    await promise
    return response
  })
  return resolve
}

test('all 400 messages are loaded in order, despite a failed page and repeated requests', async () => {
  await Promise.all([loadConversation('diario'), loadConversation('diario')])
  const firstPage = transcriptLines('diario')
  server.faults.add({ status: 500 })
  await loadOlderMessages('diario')
  expect(transcriptLines('diario')).toEqual(firstPage)

  while (getConversation('diario').more) await Promise.all([loadOlderMessages('diario'), loadOlderMessages('diario')])
  const times = getConversation('diario').messages.map(({ at = 0 }) => at)
  expect(new Set(times).size).toBe(400)
  expect(times).toEqual(times.toSorted((a, b) => a - b))
})

test('an older page that arrives after a refresh is dropped, so that it leaves no gap', async () => {
  await loadConversation('diario')
  const newest = transcriptLines('diario')
  await loadOlderMessages('diario')
  const arrive = delayHistory(/before=/)
  const older = loadOlderMessages('diario')
  await refreshConversation('diario')
  arrive()
  await older
  expect(transcriptLines('diario')).toEqual(newest)
  expect(getConversation('diario')).toMatchObject({ more: true, loadingOlder: false })
})

test('a failed first load rejects and can be retried; a failed refresh keeps the transcript', async () => {
  server.faults.add({ status: 500 })
  await expect(loadConversation('vencidas')).rejects.toMatchObject({ status: 500 })
  await loadConversation('vencidas')
  const shown = getConversation('vencidas')
  expect(shown.messages).toHaveLength(4)
  server.faults.add({ status: 500 })
  await refreshConversation('vencidas')
  expect(getConversation('vencidas')).toBe(shown)
})

test.each([
  ['a load', loadConversation],
  ['a refresh', refreshConversation],
  ['a resume check', resumeIfRunning],
])('%s follows a run that was started elsewhere, and the transcript is never empty in between', async (_, join) => {
  await (await sendFromElsewhere('gracias')).text()
  if (join !== loadConversation) await loadConversation(id)
  await sendFromElsewhere('demo: espera')
  const lengths: number[] = []
  const stop = conversationStore.subscribe(() => lengths.push(transcriptLines(id).length))
  const joining = join(id)
  await untilBegun()
  await server.release()
  await advanceTimersUntilSettled(joining)
  stop()
  expect(transcriptLines(id).slice(2)).toEqual(['> demo: espera', WHOLE])
  expect(new Set(lengths)).toEqual(new Set([4]))
})

test('a run that ends before its stream is opened is shown from the history', async () => {
  const answer = await sendFromElsewhere('demo: espera')
  server.once(/\/stream$/, async (pass) => {
    const releasing = setInterval(server.release, 1)
    await answer.text()
    clearInterval(releasing)
    return pass()
  })
  await advanceTimersUntilSettled(loadConversation(id))
  expect(transcriptLines(id)).toEqual(['> demo: espera', WHOLE])
})

test('a question whose answer is withheld from this user does not count as unanswered', async () => {
  await (await sendFromElsewhere('gracias')).text()
  server.once(/conversations\/[^/]+$/, async (pass) => {
    const { messages, ...page }: HistoryPage = await (await pass()).json()
    return Response.json({ ...page, messages: messages.slice(0, 1), ocultos: true })
  })
  await loadConversation(id)
  expect(transcriptLines(id)).toEqual(['> gracias'])
})

test('an answer that the server has continued by itself replaces the notice about that', async () => {
  await (await sendFromElsewhere('gracias')).text()
  server.once(/conversations\/[^/]+$/, async (pass) => {
    const { messages, ...page }: HistoryPage = await (await pass()).json()
    return Response.json({ ...page, messages: messages.slice(0, 1), retomando: true })
  })
  await loadConversation(id)
  expect(transcriptLines(id).at(-1)).toBe('[error retomando]')
  await resumeIfRunning(id)
  expect(transcriptLines(id).at(-1)).not.toContain('error')
})

test.each([true, false])(
  'the queue continues after the user has answered the agent on another device (seen while it runs: %s)',
  async (runs) => {
    createQueueActions(id).add('¿Y el stock?')
    await advanceTimersUntilSettled(sendMessage(id, 'Haceme una factura para Textil Once por 3 resmas'))
    await refreshConversation(id)
    expect(getSendQueue(id).paused?.cause).toBe('asked')
    const answer = await sendFromElsewhere(runs ? 'demo: espera' : 'gracias')
    if (!runs) await answer.text()
    const joining = resumeIfRunning(id)
    if (runs) await untilBegun().then(server.release)
    await advanceTimersUntilSettled(joining)
    expect(getSendQueue(id).paused).toBeNull()
  },
)

test('a slow refresh does not remove a turn that was answered in the meantime', async () => {
  await loadConversation(id)
  const arrive = delayHistory()
  const refreshing = refreshConversation(id)
  await advanceTimersUntilSettled(sendMessage(id, 'gracias'))
  arrive()
  await refreshing
  expect(transcriptLines(id)).toHaveLength(2)
})

test('a refresh requested during an answer shows what a background task has written', async () => {
  await loadConversation(id)
  const sending = sendMessage(id, 'demo: espera')
  await untilBegun()
  const refreshing = refreshConversationWhenIdle(id)
  server.once(/conversations\/[^/]+$/, async (pass) => {
    const history = await (await pass()).json()
    history.messages.push({ role: 'assistant', content: 'Terminó el recuento.' })
    return Response.json(history)
  })
  await server.release()
  await advanceTimersUntilSettled(Promise.all([sending, refreshing]))
  expect(transcriptLines(id).at(-1)).toMatch(/Terminó el recuento\.$/)
})

test.each([
  ['a deleted conversation', () => forgetConversation(id), 1],
  ['a sign-out', () => resetChat({ kind: 'user' }), 0],
])('%s: late responses restore nothing in the store', async (_, leave, stops) => {
  const arrive = delayHistory()
  const loading = loadConversation(id)
  const sending = sendMessage(id, 'demo: espera')
  await untilBegun()
  leave()
  arrive()
  await advanceTimersUntilSettled(Promise.all([loading, sending]))
  expect(conversationStore.get().size).toBe(0)
  expect(server.requests.filter((request) => request.endsWith('/stop'))).toHaveLength(stops)
})

test('a hidden tab receives its answer only if a message is queued, and the text stays visible while it is sent again', async () => {
  const page = { hidden: false }
  vi.stubGlobal('document', page)
  const leaveScreen = markConversationVisible(id)
  const sending = sendMessage(id, 'demo: espera')
  await untilBegun()
  const shown = new Set<string | undefined>()
  const stopWatching = conversationStore.subscribe(() => shown.add(transcriptLines(id).at(-1)))
  async function hideAndShowPage() {
    for (const hidden of [true, false]) {
      page.hidden = hidden
      assignStreamSlots()
      await vi.advanceTimersByTimeAsync(1000)
    }
    return server.requests.filter((request) => request.endsWith('/stream')).length
  }

  createQueueActions(id).add('Gracias')
  expect(await hideAndShowPage()).toBe(0)
  createQueueActions(id).pause()
  expect(await hideAndShowPage()).toBe(1)
  expect([...shown]).toEqual([BEGUN])
  stopWatching()
  await server.release()
  await advanceTimersUntilSettled(sending)
  expect(transcriptLines(id).at(-1)).toBe(WHOLE)
  leaveScreen()
})
