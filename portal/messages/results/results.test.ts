import { expect, test } from 'vitest'
import type { ToolPart } from '#conversations/messageTypes.ts'
import { gatherAppliedChanges } from '../cards/gatherAppliedChanges.ts'
import { parseCard } from '../cards/parseCard.ts'
import { finishedAnswer, toolStep, userMessage } from '../messages.fixture.ts'
import { annotateTurns } from '../turns/annotateTurns.ts'
import { chooseView } from './chooseView.ts'
import { hiddenPartsMap, presentedResultsAsSteps } from './hiddenParts.ts'

const card = (kind: string, fields = {}) => toolStep('x', { card: kind, ...fields })
const wrapped = (comando: string, resultado: object) => toolStep('consola', { brivok: { comando, resultado } })
const file = (nombre: string, formato = 'xlsx') => toolStep('entregar_archivo', { nombre, formato, descarga: '/api/f' })
const invoices = () => toolStep('consultar_facturacion', { items: [{ customer: {}, totals: {} }] })
const widget = (id: number) => toolStep('agregar_widget', { id })
const request = (id: number) => toolStep('solicitar_worker', { id, panel: true })
const design = toolStep('preparar_diseno_factura', {
  prepared: true,
  descarga: '/api/d',
  aprobacionDiseno: { id: 'd' },
})

const cases: Array<[string, ToolPart[], string]> = [
  ['a file delivered twice is shown once', [file('a'), file('b'), file('a')], '- file file'],
  ['a design preview replaces its PDF', [design, file('f', 'pdf')], 'designPreview -'],
  [
    'a widget is shown as it was last edited',
    [widget(1), widget(2), wrapped('editar_widget', { id: 1 })],
    '- widget widget',
  ],
  [
    'a widget that was only tested, or has no id, is not shown',
    [toolStep('agregar_widget', { id: 1, probado: true }), toolStep('agregar_widget')],
    '- -',
  ],
  ['only the last invoice query is shown', [invoices(), invoices()], '- invoices'],
  ['an invoice query is hidden once invoices were issued', [invoices(), toolStep('emitir_comprobantes')], '- -'],
  [
    'an invoice query is hidden once invoices were changed through the API',
    [invoices(), card('resultado_api', { hecho: true })],
    '- -',
  ],
  ['a failed step replaces nothing', [invoices(), { ...invoices(), ok: false }], 'invoices -'],
  ['a single record summary is shown', [card('resumen_registros')], 'card'],
  ['several record summaries are hidden', [card('resumen_registros'), card('resumen_registros')], '- -'],
  ['an empty record summary is hidden', [card('resumen_registros', { cantidad: 0 })], '-'],
  ['only the last cash summary is shown', [card('resumen_caja'), card('resumen_caja')], '- card'],
  [
    'only the last data update of each platform is shown',
    ['a', 'b', 'a', '', ''].map((plataforma) => card('actualizacion', { plataforma })),
    '- card card card card',
  ],
  [
    'data updates of several periods are all shown, since one of them may fail',
    ['2026-11-01', '2026-12-01'].map((desde) => card('actualizacion', { plataforma: 'a', tramo: { desde } })),
    'card card',
  ],
  ['only the first reconciliation is shown', [card('conciliacion'), card('conciliacion')], 'card -'],
  [
    'a URL outside the portal does not become a link',
    [toolStep('conciliar', { abrir: '//evil.example', card: 'conciliacion' })],
    'card',
  ],
  [
    'results can have any form',
    [toolStep('x', null), toolStep('x', 'text'), toolStep('listar_documentos', []), card('fuentes')],
    '- - documents -',
  ],
]

test.each(cases)('%s', (_, steps, views) => {
  const hidden = hiddenPartsMap(steps)
  expect(steps.map((one) => chooseView(one, hidden.has(one)) ?? '-').join(' ')).toBe(views)
})

test('of the results that one step presents, a later one replaces earlier ones on the same subject', () => {
  const entries = [
    card('resumen_registros'),
    widget(1),
    card('conciliacion', { n: 1 }),
    card('resumen_registros'),
    toolStep('editar_widget', { id: 1 }),
    card('conciliacion', { n: 2 }),
  ]
  const presentaciones = [
    null,
    { comando: 'x' },
    ...entries.map(({ name, result }) => ({ comando: name, resultado: result })),
  ]
  expect(presentedResultsAsSteps(toolStep('consola', { presentaciones }))).toMatchObject([
    { result: { n: 1 } },
    { name: 'editar_widget' },
  ])
})

test('a connection request is shown only in the last turn that contains it', () => {
  const [first, second] = [request(7), request(8)]
  const places = annotateTurns([
    finishedAnswer(first, second),
    userMessage('Seguí'),
    finishedAnswer(request(7)),
    userMessage('Bien'),
    finishedAnswer(),
  ])
  expect([...hiddenPartsMap([first, second], places[0]?.hideRequests)]).toEqual([first])
  expect(places.map(({ last, fromEnd, answer, hideRequests }) => [last, fromEnd, answer, hideRequests])).toEqual([
    [false, undefined, 'Seguí', '7'],
    [false, undefined, undefined, ''],
    [false, 1, 'Bien', ''],
    [true, undefined, undefined, ''],
    [true, 0, undefined, ''],
  ])
})

test('a card needs a valid kind, and its texts are trimmed and shortened', () => {
  expect(['Clima', '1a', '', 'a.b', 'a'.repeat(41)].map((kind) => parseCard({ card: kind })).filter(Boolean)).toEqual(
    [],
  )
  const parsed = parseCard({ card: ' clima ', titulo: 'a'.repeat(300), resumen: ' ' })
  expect(parsed).toMatchObject({ id: 'clima', titulo: 'a'.repeat(240), resumen: undefined })
})

test('a record created and deleted in one answer is no change, but any other deletion is', () => {
  const change = (titulo: string, id: string, hecho = true, path = `/clientes/${id}`) =>
    toolStep('consola', { card: 'resultado_api', titulo, hecho, datos: { id } }, { args: { path } })
  const parts = [
    change('Crear', 'a1'),
    change('Crear', 'b2'),
    change('Editar', 'a1'),
    change('Borrar cliente', 'a1'),
    change('Borrar cliente', 'c3'),
  ]
  expect(gatherAppliedChanges(parts).map(({ id }) => id)).toEqual(['b2', 'c3'])
  const onlyAsked = change('Borrar cliente', '12', false)
  const others = [change('Crear', '12'), change('Borrar cliente', '123'), change('Borrar cliente', 'x-12'), onlyAsked]
  expect(gatherAppliedChanges(others)).toHaveLength(4)
  // A command that deletes something else must not hide these changes by naming their records.
  expect(gatherAppliedChanges([change('Editar', 'a1'), change('Borrar', '', true, '/b2#a1')])).toHaveLength(2)
  expect(gatherAppliedChanges([change('Crear', 'a1'), change('Borrar', 'b2', true, '/b2#a1')])).toHaveLength(2)
  const account = { card: 'resultado_api', titulo: 'Editar', resumen: 'CBU: 7', hecho: true, datos: { id: 'a1' } }
  const withAccount = [change('Crear', 'a1'), toolStep('consola', account), change('Borrar', '', true, '/b2#a1')]
  expect(gatherAppliedChanges(withAccount)).toHaveLength(3)
})

test('a step that failed halfway shows the changes that it had made', () => {
  const presentaciones = [true, false].map((hecho) => ({
    resultado: { card: 'resultado_api', titulo: 'Crear', hecho },
  }))
  const failed = toolStep('consola', { error: 'Se cortó', presentaciones }, { ok: false })
  expect(gatherAppliedChanges([failed])).toHaveLength(1)
})
