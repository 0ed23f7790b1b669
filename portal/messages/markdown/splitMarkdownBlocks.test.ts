import { expect, test } from 'vitest'
import { splitMarkdownBlocks } from './splitMarkdownBlocks.ts'

test.each([
  [['uno', 'dos']],
  [['````\n```\n\nx\n````', '~~~\na\n\nb\n~~~', 'fin']],
  [['Pasos:', '1. a\n\n   más\n\n2. b', 'fin']],
  [['1. a\n\n2']],
  [[' 1. uno\n\n1. dos', 'fin']],
])('a text is split into the blocks %j', (blocks) => {
  expect(splitMarkdownBlocks(blocks.join('\n\n'))).toEqual(blocks)
})
