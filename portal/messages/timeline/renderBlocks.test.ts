/*
 * Checks how the parts of an answer become texts and timelines, when a remark counts as a repeat,
 * and how steps and retries are worded. Whole answers run through grouping, merging and folding in
 * that order, and the result is flattened to a short string. Each such case gives the parts,
 * whether the answer is finished, and the expected outline. The other tests call single functions,
 * for details that the outline hides, such as counts and times.
 */
import { expect, test } from 'vitest'
import type { MessagePart } from '#conversations/messageTypes.ts'
import { textPart, toolStep } from '../messages.fixture.ts'
import { groupParts, groupProcessBlocks, mergeStepBlocks, type RenderBlock } from './renderBlocks.ts'
import { retryLineText } from './retryLineText.ts'
import { createStepLines } from './stepLines.ts'
import { repeatsAnyText } from './textSimilarity.ts'

/**
 * Steps within a block are joined by `+` and blocks by a space, so `[a+b]` is one block with two
 * steps.
 */
function sketch(block: RenderBlock): string {
  if (block.kind === 'steps') return block.steps.map(({ name }) => name).join('+')
  return block.kind === 'text' ? block.text : block.kind
}

/** Returns the structure of an answer as text, with each timeline in brackets. */
function outline(parts: MessagePart[], finished: boolean): string {
  // Repeats must be gone before the timelines are formed. Then the steps on both sides of a
  // removed remark are already one block.
  return groupProcessBlocks(mergeStepBlocks(groupParts(parts)), finished)
    .map((group) => (group.kind === 'proceso' ? `[${group.bloques.map(sketch).join(' ')}]` : sketch(group.block)))
    .join(' ')
}

/**
 * Counts as agent work even with an empty text, so it opens a timeline of its own between two
 * texts.
 */
const reasoning = { kind: 'reasoning', text: '' } as const
const [a, b, options] = [toolStep('a'), toolStep('b'), toolStep('ofrecer_opciones')]

// Remarks fold only if a text follows the last step. In `[Miro a Sumo b] Listo`, the last step has
// index 3 and the last text index 4, so both remarks fold. Without `Listo`, the last text has
// index 2, and nothing folds. For repeats, the limit is 0.6: the two remarks that start with
// `Enero` share 3 of 5 words, so the second is removed. The two about `factura 123` also share 3
// of 5, but the second is the last text, which needs a full match to be removed.
test.each([
  [
    'remarks stay visible while the answer is being written',
    [textPart('Miro'), a, textPart('Sumo'), b, textPart('Listo')],
    false,
    'Miro [a] Sumo [b] Listo',
  ],
  [
    'remarks move into the timeline when the answer ends',
    [textPart('Miro'), a, textPart('Sumo'), b, textPart('Listo')],
    true,
    '[Miro a Sumo b] Listo',
  ],
  [
    'remarks stay visible if the answer ends in a step',
    [textPart('Miro'), a, textPart('Sumo'), b],
    true,
    'Miro [a] Sumo [b]',
  ],
  [
    'remarks stay visible if the answer ends in a blank text',
    [textPart('Total'), a, textPart('\n\n')],
    true,
    'Total [a]',
  ],
  [
    'a table stays visible if a step and a closing sentence follow',
    [textPart('Miro'), a, textPart('Deben:\n|Once|'), b, textPart('Listo')],
    true,
    '[Miro a] Deben:\n|Once| [b] Listo',
  ],
  [
    'a table that the final text repeats is shown once',
    [textPart('Veo:\n|Once|'), a, textPart('Deben:\n|Once|5|')],
    true,
    '[Veo:\n|Once| a] Deben:\n|Once|5|',
  ],
  [
    'the text before a question stays visible',
    [a, textPart('Elegí'), options, b, textPart('Listo')],
    true,
    '[a] Elegí options [b] Listo',
  ],
  [
    'a repeated remark is removed, and the steps around it are joined',
    [textPart('Ok'), a, textPart('ok '), b, textPart('Ok')],
    false,
    'Ok [a+b] Ok',
  ],
  [
    'a removed remark is not compared with the next one',
    [
      textPart('Enero, marzo y mayo: sumo'),
      a,
      textPart('Enero, marzo y abril: sumo'),
      b,
      textPart('Marzo, abril: sumo todo'),
      a,
    ],
    false,
    'Enero, marzo y mayo: sumo [a+b] Marzo, abril: sumo todo [a]',
  ],
  [
    'the last remark of an answer that was cut off stays',
    [textPart('Emito la factura 123 de Maipú'), a, textPart('Emití la factura 123 de Maipú'), b],
    true,
    'Emito la factura 123 de Maipú [a] Emití la factura 123 de Maipú [b]',
  ],
  [
    'a last remark with the same words as an earlier one is not shown twice',
    [textPart('Reviso mayo.'), a, textPart('Ya reviso mayo'), b],
    true,
    'Reviso mayo. [a+b]',
  ],
  [
    'a text after the last step stays, even if it resembles a remark, because it is copied',
    [textPart('Busco el alias'), a, textPart('Hola'), reasoning, textPart('Alias: busco'), reasoning, textPart('Chau')],
    true,
    '[Busco el alias a] Hola [reasoning] Alias: busco [reasoning] Chau',
  ],
  [
    'at most one plan is shown',
    [toolStep('plan', {}, { ok: false }), a, toolStep('plan'), toolStep('plan'), toolStep('responder_rapido')],
    true,
    '[a] plan',
  ],
])('the outline of an answer: %s', (_, parts, finished, expected) => {
  expect(outline(parts, finished)).toBe(expected)
})

test('merging does not modify the given blocks', () => {
  // The second `Ok` is a repeat, so merging joins `b` to the steps of `a`. If it did so in the
  // given list, the second block would read `a+b` afterwards.
  const blocks = groupParts([textPart('Ok'), a, textPart('Ok'), b])
  mergeStepBlocks(blocks)
  expect(blocks.map(sketch)).toEqual(['Ok', 'a', 'Ok', 'b'])
})

// Words of fewer than three letters do not count. The two texts about `movimientos` share 3 of 5
// words, which just reaches 0.6, while `Voy a revisar` and `Reviso` share only 3 of 6. The last
// two pairs differ in a number or a negation, which rules out a repeat however similar the words
// are.
test.each([
  ['Revisé las facturas de enero.', 'Ya revise las facturas de enero', true],
  ['Busco los movimientos en el banco', 'Busco los movimientos de la caja', true],
  ['Voy a revisar las facturas de enero', 'Reviso las facturas de enero', false],
  ['Ok', 'Sí', false],
  ['Emití la factura 12 de Maipú', 'Emití la factura 13 de Maipú', false],
  ['Pude emitir la factura', 'No pude emitir la factura', false],
])('after "%s", is "%s" a repeat? %s', (earlier, later, repeats) => {
  expect(repeatsAnyText(later, [earlier])).toBe(repeats)
})

test('equal steps in a row share one line, and only a final failure with a known reason is listed', () => {
  const failed = (error: string) => toolStep('c', { error }, { ok: false })
  const timed = toolStep('a', {}, { ms: 600 })
  // The 404 failure is not the last step, so it is dropped, and the two timed steps become
  // neighbours: 600 + 600 = 1200 ms. Step `b` keeps the later `a` on a line of its own.
  expect(createStepLines([timed, failed('HTTP 404'), timed, b, a, failed('HTTP 403')], ({ name }) => name)).toEqual([
    { label: 'a', ok: true, count: 2, ms: 1200 },
    { label: 'b', ok: true, count: 1, ms: 0 },
    { label: 'a', ok: true, count: 1, ms: 0 },
    { label: 'c', ok: false, count: 1, ms: 0 },
  ])
  // Being the last step is not enough. The reason must be a known one too.
  expect(createStepLines([failed('boom')], ({ name }) => name)).toEqual([])
})

// A wait of 1500 ms is rounded up to 2 s, and 0 is raised to 1 ms. The reason `otro` has no text
// of its own, so it reads as a lost connection.
test.each([
  [1500, 'ocupado', 'Reintento (1 de 3) en 2 s · el proveedor está ocupado'],
  [0, 'otro', 'Reintento (1 de 3) en 1 ms · se cortó la conexión'],
])('a retry in %i ms', (waitMs, motivo, line) => {
  expect(retryLineText({ attempt: 1, max: 3, waitMs, motivo })).toBe(line)
})
