import { expect, test } from 'vitest'
import { importProblems } from './check-imports.ts'

test.each([
  ['a kit part that uses the core', { 'portal/kit/A.tsx': "import { b } from '#core/b.ts'" }, []],
  ['a lazy import upwards', { 'portal/core/a.ts': "export const b = () => import('#chat/B.tsx')" }, []],
  [
    'the kit reaching into the frame',
    { 'portal/kit/A.tsx': "import {\n  B,\n} from '../frame/B.tsx'" },
    ['lies above'],
  ],
  ['the runtime reaching a screen', { 'portal/conversations/a.ts': "export * from '#chat/B.tsx'" }, ['lies above']],
  ['an area using what areas share', { 'portal/workspaces/stock/a.ts': "import '../shared/b.ts'" }, []],
  ['an area reaching another', { 'portal/workspaces/stock/a.ts': "import '../books/b.ts'" }, ['may not reach']],
  ['the settings reaching an area', { 'portal/settings/a.ts': "import '#workspaces/shared/b.ts'" }, ['may not reach']],
  ["a browser's number field", { 'portal/kit/A.tsx': '<TextInput\n  type="number"\n/>' }, ['NumberInput']],
  ['a screen that writes by itself', { 'portal/chat/A.tsx': "fetch(url, { method: 'POST' })" }, ['a write of its own']],
  ['a write that nobody would hear of', { 'portal/chat/A.tsx': 'runUserAction(() => post(url))' }, ['Use useAction']],
  ['an area that declares its writes', { 'portal/workspaces/stock/aApi.ts': "send({ method: 'POST' })" }, []],
  ['a circle', { 'src/a.ts': "import './b.ts'", 'src/b.ts': "import { a } from './a.ts'" }, ['cycle']],
])('%s', (_, sources, problems) => {
  expect(importProblems(sources)).toEqual(problems.map((words) => expect.stringContaining(words)))
})
