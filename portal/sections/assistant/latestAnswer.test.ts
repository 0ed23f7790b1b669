import { expect, test } from 'vitest'
import type { MessagePart } from '#conversations/messageTypes.ts'
import { hasTranscriptOnlyContent } from './hasTranscriptOnlyContent.ts'
import { answerText, textBeforeRunningStep } from './latestAnswer.ts'

const text = (text: string): MessagePart => ({ kind: 'text', text })
const done = (name: string): MessagePart => ({ kind: 'tool', name, ok: true, result: {} })
const running: MessagePart = { kind: 'running', name: 'ver_libros' }

test('the answer is the text after the work, and plans and questions are not work', () => {
  const parts = [text('Miro.'), done('ver_libros'), text('Hay dos.'), done('ofrecer_opciones'), text('¿Cuál? ')]
  expect(answerText(parts, true)).toBe('Hay dos.\n\n¿Cuál?')
  expect(answerText([...parts, running], false)).toBe('')
})

test('a table stays visible if the agent takes another step after it', () => {
  const parts = [text('Miro.'), done('ver_libros'), text('Deben:\n|Once|'), done('recordar'), text('Listo.')]
  expect(answerText(parts, true)).toBe('Deben:\n|Once|\n\nListo.')
  expect(answerText([...parts, done('recordar'), text('En total:\n|Once|')], true)).toBe('En total:\n|Once|')
})

test('a running step is announced only by text written since the last one', () => {
  expect(textBeforeRunningStep([text('Antes.'), done('plan'), text('Ahora el mayor. '), running])).toBe(
    'Ahora el mayor.',
  )
  expect(textBeforeRunningStep([text('Antes.'), done('plan'), running])).toBe('')
})

test.each([
  [true, 'a file', 'entregar_archivo', { id: 'f', descarga: '/api/x', nombre: 'Lista.csv', formato: 'csv' }],
  [true, 'a card', 'consultar_facturacion', { card: 'comprobantes', comprobantes: [{}] }],
  [false, 'a card that the small panel shows itself', 'conciliar', { card: 'conciliacion', abrir: '/s/x' }],
  [false, 'a widget on the screen behind', 'agregar_widget', { id: 'w', seccion_id: 'ventas' }],
  [true, 'a widget elsewhere', 'agregar_widget', { id: 'w', seccion_id: 'caja' }],
  [false, 'a new section that has been opened', 'crear_seccion', { id: 'ventas' }],
  [true, 'a new section that has not', 'instalar_plantilla', { seccion: { id: 'caja' } }],
  [false, 'nothing to see', 'ver_libros', { cantidad: 2 }],
])('%s: the transcript has more to show after %s', (more, _, name, result) => {
  expect(hasTranscriptOnlyContent([{ kind: 'tool', name, ok: true, result }, text('Listo.')], 'ventas')).toBe(more)
})
