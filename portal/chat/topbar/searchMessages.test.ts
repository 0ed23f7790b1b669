import { expect, test } from 'vitest'
import { newAnswer } from '#conversations/messageParts.ts'
import type { ChatMessage } from '#conversations/messageTypes.ts'
import { searchMessages } from './searchMessages.ts'

const asked = (id: number, text: string): ChatMessage => ({ id, role: 'user', at: 0, text })
const answered = (...texts: string[]) => newAnswer({ parts: texts.map((text) => ({ kind: 'text', text })) })

test('each message has at most one hit, which links to the question of its turn', () => {
  const messages = [
    answered('El saldo total, de un turno que no está cargado'),
    asked(70, 'Hola'),
    newAnswer({ parts: [{ kind: 'reasoning', text: 'saldo total' }] }),
    asked(40, '¿Y el SALDO\n  total?'),
    answered('Un momento.', `${'a'.repeat(50)} **saldo** total ${'b'.repeat(100)}`, 'Otro saldo total'),
  ]
  expect(searchMessages(messages, ' Saldo total ')).toEqual([
    { turno: 2, turnId: 40, role: 'user', snippet: '¿Y el SALDO total?' },
    { turno: 2, turnId: 40, role: 'assistant', snippet: `…${'a'.repeat(39)} saldo total ${'b'.repeat(89)}…` },
  ])
  expect(searchMessages(messages, ' s ')).toEqual([])
  expect(searchMessages([asked(1, 'Emití la facturación')], 'FACTURACION')).toMatchObject([{ turnId: 1 }])
  expect(searchMessages(messages, 'saldo', 1)).toMatchObject([{ role: 'user' }])
})

test('a snippet of an answer has no Markdown syntax of tables, quotes and links', () => {
  const table = '| Cliente | Saldo |\n| --- | ---: |\n| Corralón Belgrano | -$ 5 |'
  const messages = [asked(1, 'Hola'), answered(`## Deudas\n\n${table}\n\n> - Está en [Cobros](/facturacion) \`hoy\`.`)]
  expect(searchMessages(messages, 'belgrano')).toMatchObject([
    { snippet: 'Deudas Cliente · Saldo Corralón Belgrano · -$ 5 Está en Cobros hoy.' },
  ])
})
