import { expect, test } from 'vitest'
import type { HistoryRecord } from '#core/chat/historyRecords.ts'
import { transcriptLines } from './chat.fixture.ts'
import { patchConversation } from './conversationStore.ts'
import { checkTail, historyToMessages } from './history.ts'

const asked: HistoryRecord = { role: 'user', id: 1, at: 10, content: 'Hola' }
const said = (content: string): HistoryRecord => ({ role: 'assistant', content })
const step = (name: string, result: unknown = {}, ok = true): HistoryRecord => ({ role: 'tool', name, ok, result })
const APPROVAL = { card: 'aprobacion', requiere_aprobacion: true }
const stopped = step('ver_stock', { error: 'Se detuvo la tarea.' }, false)

test('the history rows of a turn become one answer, with the time of the last row and the usage of all', () => {
  const messages = historyToMessages([
    asked,
    { role: 'usage', id: 2, input: 5 },
    { role: 'assistant', content: 'a', reasoning: 'Pienso', reasoningMs: 30, at: 11 },
    said('b'),
    { role: 'funcion' as 'tool', name: 'ver_stock', ok: true, result: 3, ms: 8, at: 12 },
    { role: 'assistant', content: '', ms: 900 },
    { role: 'usage', id: 7, output: 6 },
  ])
  expect(messages.map(({ id: _, ...message }) => message)).toEqual([
    { role: 'user', at: 10, text: 'Hola', dbId: 1 },
    {
      role: 'assistant',
      streaming: false,
      at: 12,
      ms: 900,
      usage: [{ input: 5 }, { output: 6 }],
      parts: [
        { kind: 'reasoning', text: 'Pienso', ms: 30 },
        { kind: 'text', text: 'a\n\nb' },
        { kind: 'tool', name: 'ver_stock', ok: true, result: 3, ms: 8 },
      ],
    },
  ])
})

test.each<[HistoryRecord[], string[], boolean?]>([
  [[said('')], ['[error sin_respuesta]']],
  [[{ role: 'usage', input: 5 }], ['[error sin_respuesta]']],
  [[], ['[error retomando]'], true],
  [[stopped, stopped], ['[stopped]']],
  [
    [said('a'), { role: 'compaction', at: 1 }, said('b')],
    ['a', '[compaction] b'],
  ],
  [[step('plan')], ['[tool plan] [error cortada]']],
  [[step('plan', { aprobar: true })], ['[tool plan]']],
  [[step('ofrecer_opciones', null)], ['[tool ofrecer_opciones]']],
  [[step('pagar', APPROVAL)], ['[tool pagar]']],
  [[step('ejecutar', { brivok: { comando: 'pagar', resultado: APPROVAL } })], ['[tool ejecutar]']],
  [[step('pagar', { card: 'aprobacion' })], ['[tool pagar] [error cortada]']],
  [[step('conectar', { card: 'conexion_segura', estado: 'pendiente' })], ['[tool conectar]']],
])('a conversation that ends with %j shows %j', (rows, shown, resuming = false) => {
  patchConversation('c', { messages: checkTail(historyToMessages([asked, ...rows]), resuming) })
  expect(transcriptLines('c').slice(1)).toEqual(shown)
})
