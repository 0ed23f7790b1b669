import { expect, test } from 'vitest'
import { attachmentKind, attachmentsFromSelection, FileTooBig, toAttachment } from './attachments.ts'
import { chatRequestBody } from './chatRequest.ts'
import { sectionChatContext } from './sectionContext.ts'

const table = { name: 'tabla.csv', type: 'text/csv', size: 3, text: 'a;b' }

test('a message without new files is sent as JSON, without empty fields', () => {
  expect(chatRequestBody('Hola', { files: [], replaceLast: false, sociedad: '', contexto: '' })).toEqual({
    body: '{"text":"Hola"}',
    headers: { 'content-type': 'application/json' },
  })
  const { body } = chatRequestBody('', { files: [table], replaceLast: true, seccion: 'Bancos' })
  expect(JSON.parse(body as string)).toEqual({ text: '', replace_last: true, attachments: [table], seccion: 'Bancos' })
})

test.each([[[]], [[table]]])(
  'a message with a new file is sent as a form, whose `message` lists only the other attachments: %j',
  (others) => {
    const scan = { ...toAttachment(new File(['%PDF'], 'scan.pdf')), name: 'factura.pdf' }
    const { body, headers } = chatRequestBody('Mirá', { files: [...others, scan] })
    const form = body as FormData
    expect(headers).toEqual({})
    expect(JSON.parse(form.get('message') as string)).toEqual({ text: 'Mirá', attachments: others })
    expect(form.getAll('files')).toMatchObject([{ name: 'factura.pdf', size: 4 }])
  },
)

test.each([
  ['a.pdf', 'pdf', 30],
  ['a.XLSX', 'office', 40],
  ['a.xls', 'legacyOffice', 40],
  ['a.MOV', 'video', 64],
  ['a.tar.gz', 'gzip', 20],
  ['a.pdf.txt', 'other', 20],
])('%s is of the kind %s and may have up to %i MiB', (name, kind, mebibytes) => {
  const weighing = (size: number) => () => toAttachment({ name, size } as File)
  expect(attachmentKind(name)).toBe(kind)
  expect(weighing(mebibytes * 2 ** 20)).not.toThrow()
  expect(weighing(mebibytes * 2 ** 20 + 1)).toThrow(FileTooBig)
})

test('what another screen passes to the chat is rejected if a part of it is invalid, and reduced to the fields that the server knows', () => {
  expect([attachmentsFromSelection('texto'), sectionChatContext('texto')]).toEqual([[], {}])
  expect(() => attachmentsFromSelection({ files: [new File([], 'a'), table] })).toThrow('no son válidos')

  const run = { tipo: 'conciliacion', corrida: ' r1' }
  expect(sectionChatContext({ seccion: 7, contexto: { selecciones: [{ ...run, saldo: 1 }] } })).toEqual({
    contexto: { selecciones: [run] },
  })
  expect(() => sectionChatContext({ contexto: { selecciones: [{ ...run, corrida: '   ' }] } })).toThrow('No llegó')
  expect(() => sectionChatContext({ contexto: { texto: 5, selecciones: [] } })).toThrow('no es válido')
})
