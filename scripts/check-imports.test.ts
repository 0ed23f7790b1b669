import { expect, test } from 'vitest'
import { importProblems } from './check-imports.ts'

test.each([
  ['a kit part that uses the core', { 'portal/frame/kit/A.tsx': "import { b } from '#core/b.ts'" }, []],
  ['a lazy import upwards', { 'portal/core/a.ts': "export const b = () => import('#chat/B.tsx')" }, []],
  [
    'the kit reaching into the frame',
    { 'portal/frame/kit/A.tsx': "import {\n  B,\n} from '../B.tsx'" },
    ['lies above'],
  ],
  ['the runtime reaching a screen', { 'portal/chat/runtime/a.ts': "export * from '#chat/B.tsx'" }, ['lies above']],
  ['a circle', { 'src/a.ts': "import './b.ts'", 'src/b.ts': "import { a } from './a.ts'" }, ['cycle']],
])('%s', (_, sources, problems) => {
  expect(importProblems(sources)).toEqual(problems.map((words) => expect.stringContaining(words)))
})
