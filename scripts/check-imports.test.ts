import { expect, test } from 'vitest'
import { findImportProblems } from './check-imports.ts'

test.each([
  ['a kit component that uses the core', { 'portal/kit/A.tsx': "import { b } from '#core/b.ts'" }, []],
  ['a lazy import upwards', { 'portal/core/a.ts': "export const b = () => import('#chat/B.tsx')" }, []],
  [
    'the kit importing from the frame',
    { 'portal/kit/A.tsx': "import {\n  B,\n} from '../frame/B.tsx'" },
    ['higher layer'],
  ],
  [
    'the conversations importing a screen',
    { 'portal/conversations/a.ts': "export * from '#chat/B.tsx'" },
    ['higher layer'],
  ],
  ['a business area importing shared code', { 'portal/workspaces/stock/a.ts': "import '../shared/b.ts'" }, []],
  [
    'a business area importing another one',
    { 'portal/workspaces/stock/a.ts': "import '../books/b.ts'" },
    ['may not import'],
  ],
  [
    'the settings importing from the workspaces',
    { 'portal/settings/a.ts': "import '#workspaces/shared/b.ts'" },
    ['may not import'],
  ],
  ["a browser's number field", { 'portal/kit/A.tsx': '<TextInput\n  type="number"\n/>' }, ['NumberInput']],
  [
    'a screen with its own write request',
    { 'portal/chat/A.tsx': "fetch(url, { method: 'POST' })" },
    ['a write request of its own'],
  ],
  [
    'a write whose error nobody would see',
    { 'portal/chat/A.tsx': 'runUserAction(() => post(url))' },
    ['Use useAction'],
  ],
  [
    'an area that declares its writes in its Api file',
    { 'portal/workspaces/stock/aApi.ts': "send({ method: 'POST' })" },
    [],
  ],
  ['an import cycle', { 'src/a.ts': "import './b.ts'", 'src/b.ts': "import { a } from './a.ts'" }, ['cycle']],
])('%s', (_, sources, problems) => {
  expect(findImportProblems(sources)).toEqual(problems.map((words) => expect.stringContaining(words)))
})
