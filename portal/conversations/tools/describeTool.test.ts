import { expect, test } from 'vitest'
import type { MessagePart } from '../messageTypes.ts'
import { describeConsoleCommand, statedAction } from './describeCall.ts'
import { describeToolDone, describeToolInProgress, streamingActivityText } from './describeTool.ts'

const describedArgs = { que_hago: 'Sumo  las ventas de mayo.' }

test.each([
  ['ver_libros', describedArgs, false, { error: 'Got http 404 from the site' }, 'La página no existe'],
  ['ver_libros', {}, false, { error: 'statement timeout: demasiados registros' }, 'Eran demasiados datos'],
  ['ver_libros', describedArgs, false, undefined, 'Ajusté y volví a intentar'],
  [
    'consola',
    describedArgs,
    true,
    { brivok: { comando: 'x', resultado: { no_ejecutado: true } } },
    'Pidió tu confirmación',
  ],
  ['mcp_crm', describedArgs, true, {}, 'Sumo las ventas de mayo'],
  ['consola', { comando: 'python a.py' }, true, { brivok: { comando: 'mcp_crm' } }, 'Usé una herramienta que conectó'],
  ['consola', { command: 'python a.py' }, true, {}, 'Hice cuentas con los datos'],
  ['constructor', undefined, true, 'ok', 'Hice una consulta'],
])('a finished %s call with %j, ok %s and %j reads "%s…"', (name, args, ok, result, sentence) => {
  expect(describeToolDone(name, args, ok, undefined, 'es', result).slice(0, sentence.length)).toBe(sentence)
})

test("a tool with its own describer never uses the agent's description", () => {
  expect(describeToolInProgress('ver_libros', describedArgs)).toContain('Sumo')
  expect(describeToolInProgress('conciliar', describedArgs)).not.toContain('Sumo')
  expect(describeToolDone('conciliar', describedArgs, true)).not.toContain('Sumo')
})

test("the agent's description is used only if it is a sentence in plain words", () => {
  const code = [
    'Llamo a ver_libros',
    'Abro https://a.example',
    'Sumo 120 ventas',
    'Pago de $ 5',
    'Leo mp-a1b2',
    'Pongo a = b',
  ]
  const fit = ['Leo todo', 'a'.repeat(140), 'Reviso 12 facturas']
  const candidates = ['Leo eso.', 'a'.repeat(141), ...code, ...fit]
  expect(candidates.filter((que_hago) => statedAction({ que_hago }))).toEqual(fit)
})

test.each([
  ['brivok api /ventas | python', 'Leí datos del sistema'],
  ['brivok ver_stock', 'Consulté información de la empresa'],
  ['brivok help', null],
  ['PYTHON a.py', null],
])('the console command %s reads %s', (comando, sentence) => {
  expect(describeConsoleCommand({ comando }, 'es')).toBe(sentence)
})

test('while an answer is being written, its activity text describes the last part', () => {
  const activity = (...parts: MessagePart[]) => streamingActivityText({ streaming: true, parts }, undefined, 'en')
  expect(activity()).toBe('Thinking…')
  expect(activity({ kind: 'text', text: 'a' })).toBe('Writing the answer…')
  expect(activity({ kind: 'text', text: 'a' }, { kind: 'running', name: 'nueva' })).toBe('Checking the information…')
  expect(streamingActivityText({ streaming: false, parts: [] })).toBeNull()
})
