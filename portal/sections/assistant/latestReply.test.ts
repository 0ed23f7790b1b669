import { expect, test } from 'vitest'
import type { MessagePart } from '#conversations/messageTypes.ts'
import { leadIn, replyText } from './latestReply.ts'

const text = (text: string): MessagePart => ({ kind: 'text', text })
const done = (name: string): MessagePart => ({ kind: 'tool', name, ok: true, result: {} })
const running: MessagePart = { kind: 'running', name: 'ver_libros' }

test('the reply is what follows the work, which a plan or a question is not', () => {
  const parts = [text('Miro.'), done('ver_libros'), text('Hay dos.'), done('ofrecer_opciones'), text('¿Cuál? ')]
  expect(replyText(parts)).toBe('Hay dos.\n\n¿Cuál?')
  expect(replyText([...parts, running])).toBe('')
})

test('a running step is announced only by words said since the last one', () => {
  expect(leadIn([text('Antes.'), done('plan'), text('Ahora el mayor. '), running])).toBe('Ahora el mayor.')
  expect(leadIn([text('Antes.'), done('plan'), running])).toBe('')
})
