import { expect, test } from 'vitest'
import { hideIncompleteEnd, splitMarkdownBlocks } from './splitMarkdownBlocks.ts'

test.each([
  [['uno', 'dos']],
  [['````\n```\n\nx\n````', '~~~\na\n\nb\n~~~', 'fin']],
  [['Pasos:', '1. a\n\n   más\n\n2. b', 'fin']],
  [['1. a\n\n2']],
  [[' 1. uno\n\n1. dos', 'fin']],
])('a text is split into the blocks %j', (blocks) => {
  expect(splitMarkdownBlocks(blocks.join('\n\n'))).toEqual(blocks)
})

const HEAD = '| a | b |\n|---|---|\n'

test.each([
  ['Hay **$ 18', 'Hay **$ 18**'],
  ['Hay **mucho*', 'Hay **mucho**'],
  ['Hay **', 'Hay '],
  ['Hay **mucho** y 2 * 3', 'Hay **mucho** y 2 * 3'],
  ['Ver [el sitio](https://ba', 'Ver el sitio'],
  ['Usá `a**', 'Usá `a**`'],
  ['Total\n-', 'Total'],
  [`Así:\n\n${HEAD}| x | $ 1.2`, 'Así:\n'],
  [`${HEAD}| x | 1 |\n| y | $ 1.2`, `${HEAD}| x | 1 |`],
  ['```\n| a **', '```\n| a **'],
])('while it is being written, %j is shown as %j', (text, shown) => {
  expect(hideIncompleteEnd(text)).toBe(shown)
})

test('a line of one megabyte is processed in a single pass, whatever it repeats', () => {
  for (const piece of ['[a ', '[a](', ' ', '* ']) {
    const line = `Hay ${piece.repeat(300_000)}) fin]]`
    expect(hideIncompleteEnd(line).length).toBe(line.length)
  }
})
