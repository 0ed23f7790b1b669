import { expect, test, vi } from 'vitest'
import type { HistoryPage, HistoryRecord } from '#core/chat/historyRecords.ts'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { advanceTimersUntil, advanceTimersUntilSettled, installFakeTimers, transcriptLines } from './chat.fixture.ts'
import { conversationStore, getConversation, patchConversation } from './conversationStore.ts'
import { sendMessage } from './sending.ts'
import { studioStore } from './studio.ts'

installFakeTimers()

const REPLY = [
  { type: 'title', title: 'Cobranzas' },
  { type: 'user_message', id: 7, text: '¿Quién debe?' },
  { type: 'reasoning', text: 'Busco las impagas.', ms: 40 },
  { type: 'text', text: 'Un borrador' },
  { type: 'discard_text' },
  { type: 'retry', attempt: 1, max: 3, waitMs: 500, motivo: 'ocupado' },
  { type: 'text', text: 'Miró el ' },
  { type: 'text', text: 'año 🧾' },
  { type: 'status', activo: true },
  { type: 'status', activo: true },
  { type: 'tool_start', name: 'ver_libros', args: { informe: 'mayor' } },
  { type: 'tool_start', name: 'ver_libros', args: {} },
  { type: 'tool_start', name: 'ver_stock', args: {} },
  { type: 'notice', text: 'Tarda un poco.' },
  { type: 'tool', name: 'ver_libros', args: { informe: 'mayor' }, ok: true, result: { filas: 3 }, ms: 90 },
  { type: 'tool', name: 'ver_stock', ok: false, result: { error: 'Se detuvo antes de comenzar.' } },
  { type: 'status', activo: false },
  { type: 'usage', input: 10, output: 2 },
  { type: 'user_message', id: 9, text: 'Y en dólares' },
  { type: 'studio', fase: 'editando', accion: 'Armando la tabla', actualizadoEn: 1 },
  { type: 'of_a_newer_server' },
  { type: 'error', message: 'Faltó un banco.' },
  { type: 'text', text: 'Debe Ñandú.' },
  { type: 'done', ms: 1200 },
]

const SHOWN = [
  { role: 'user', text: '¿Quién debe?', sociedad: '', dbId: 7 },
  { role: 'user', text: 'Y en dólares', dbId: 9 },
  {
    role: 'assistant',
    streaming: false,
    ms: 1200,
    usage: [{ input: 10, output: 2 }],
    parts: [
      { kind: 'reasoning', text: 'Busco las impagas.', ms: 40 },
      { kind: 'retry', attempt: 1, max: 3, waitMs: 500, motivo: 'ocupado' },
      { kind: 'text', text: 'Miró el año 🧾' },
      { kind: 'tool', name: 'ver_libros', args: { informe: 'mayor' }, ok: true, result: { filas: 3 }, ms: 90 },
      { kind: 'notice', text: 'Tarda un poco.' },
      { kind: 'error', message: 'Faltó un banco.' },
      { kind: 'text', text: 'Debe Ñandú.' },
    ],
  },
]

const ROWS: HistoryRecord[] = [
  { role: 'user', id: 7, at: 1, content: '¿Quién debe?' },
  { role: 'assistant', content: 'Miro el año.' },
  { role: 'user', id: 9, at: 2, content: 'Y en dólares' },
  { role: 'assistant', content: 'Debe Ñandú.' },
]

const toStreamText = (events: unknown[]) =>
  events.map((event) => `: latido\n\ndata: ${JSON.stringify(event)}\n\n`).join('')

function streamInPieces(text: string, pieceBytes = Number.MAX_SAFE_INTEGER, failure?: Error) {
  return () => {
    let rest = new TextEncoder().encode(text)
    const pull = (controller: ReadableStreamDefaultController) => {
      if (!rest.length) return failure ? controller.error(failure) : controller.close()
      controller.enqueue(rest.subarray(0, pieceBytes))
      rest = rest.subarray(pieceBytes)
    }
    return new Response(new ReadableStream({ pull }))
  }
}

let played = 0

async function followAnswer(
  answer: () => Response,
  history: (before: string | null) => Partial<HistoryPage> = () => ({}),
) {
  const id = `c${++played}`
  const requests = fakeServer({
    [`POST /api/conversations/${id}/chat`]: answer,
    [`GET /api/conversations/${id}`]: ({ query }) => ({ messages: ROWS, ...history(query.get('before')) }),
    [`GET /api/conversations/${id}/stream`]: streamInPieces(toStreamText(REPLY)),
  })
  expect(await advanceTimersUntilSettled(sendMessage(id, '¿Quién debe?'))).toEqual({ status: 'accepted' })
  expect(requests.filter(({ method }) => method === 'POST')).toHaveLength(1)
  expect(getConversation(id)).toMatchObject({ streaming: false, reconnecting: false })
  return id
}

const shown = (id: string) => getConversation(id).messages.map(({ id: _id, at: _at, ...message }) => message)

test.each([Number.MAX_SAFE_INTEGER, 7, 3, 1])('an answer in pieces of %i bytes is complete', async (bytes) => {
  const id = await followAnswer(streamInPieces(toStreamText(REPLY), bytes))
  expect(shown(id)).toEqual(SHOWN)
  expect(getConversation(id).title).toBe('Cobranzas')
  expect(studioStore.get().get(id)).toMatchObject({ fase: 'listo', accion: 'Vista lista' })
})

const breaks = REPLY.flatMap((_, events) => [
  streamInPieces(toStreamText(REPLY.slice(0, events))),
  streamInPieces(toStreamText(REPLY.slice(0, events + 1)).slice(0, -5), 64, new TypeError('network error')),
  streamInPieces(`${toStreamText(REPLY.slice(0, events))}data: {"type":\n\n`),
])

test('an answer whose stream breaks at any event is complete if the run continues', async () => {
  for (const broken of breaks) expect(shown(await followAnswer(broken, () => ({ en_curso: true })))).toEqual(SHOWN)
})

test('if the run has ended when the stream breaks, the whole turn is taken from the history', async () => {
  for (const broken of breaks) {
    expect(transcriptLines(await followAnswer(broken))).toEqual([
      '> ¿Quién debe?',
      'Miro el año.',
      '> Y en dólares',
      'Debe Ñandú.',
    ])
  }
})

test('a question is found even if its long answer fills the newest page, and paging continues where it was', async () => {
  patchConversation(`c${played + 1}`, { cursor: 3, more: false })
  const id = await followAnswer(streamInPieces(''), (before) =>
    before
      ? { messages: ROWS.slice(0, 1), cursor: 7, more: true }
      : { messages: ROWS.slice(1, 2), cursor: 8, more: true },
  )
  expect(transcriptLines(id)).toEqual(['> ¿Quién debe?', 'Miro el año.'])
  expect(getConversation(id)).toMatchObject({ cursor: 3, more: false })
})

test.each([
  [null, ''],
  [{ type: 'tool_start' }, ''],
  [{ type: 'title', title: { es: 'x' } }, ''],
  [{ type: 'retry', attempt: {}, max: 3 }, ''],
  [{ type: 'user_message', id: {}, text: 'x' }, ''],
  [{ type: 'text', text: { a: 1 } }, ' [unreadable] '],
  [{ type: 'tool', name: 7 }, ' [unreadable] '],
  [{ type: 'error', message: {} }, ' [unreadable] '],
])('the invalid event %j affects nothing else', async (bad, mark) => {
  const events = [...REPLY.slice(0, 2), { type: 'text', text: 'a' }, bad, { type: 'text', text: 'b' }, { type: 'done' }]
  const id = await followAnswer(streamInPieces(toStreamText(events)))
  expect([getConversation(id).title, ...transcriptLines(id)]).toEqual(['Cobranzas', '> ¿Quién debe?', `a${mark}b`])
})

test('text reaches the store once per frame, and published states are never modified', async () => {
  const frames: Array<() => void> = []
  vi.stubGlobal('requestAnimationFrame', (draw: () => void) => frames.push(draw))
  const { readable, writable } = new TransformStream<string, string>()
  const server = writable.getWriter()
  fakeServer({ 'POST /api/conversations/live/chat': () => new Response(readable.pipeThrough(new TextEncoderStream())) })
  const sending = sendMessage('live', 'Hola')
  void server.write(toStreamText([{ type: 'usage' }, ...[...'abc'].map((text) => ({ type: 'text', text }))]))
  await advanceTimersUntil(() => frames.length)

  const before = getConversation('live')
  const copy = structuredClone(before)
  const updated = vi.fn()
  const stop = conversationStore.subscribe(updated)
  for (const draw of frames.splice(0)) draw()
  stop()
  expect(updated).toHaveBeenCalledOnce()
  expect(transcriptLines('live')).toEqual(['> Hola', 'abc'])

  void server.write(toStreamText([{ type: 'text', text: 'd' }, { type: 'done' }]))
  void server.close()
  await sending
  expect(transcriptLines('live')).toEqual(['> Hola', 'abcd'])
  expect(before).toEqual(copy)
})
