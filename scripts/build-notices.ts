import { globSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { ROOT } from './folders.ts'

type Notice = { name: string; version?: string; identifier?: string; text?: string }

export const NOTICES = 'dist/portal/LICENSES.txt'

/** What no script imports. */
const OTHER_NOTICES = {
  Manrope: 'node_modules/@fontsource-variable/manrope/LICENSE',
  'Tailwind CSS': 'node_modules/tailwindcss/LICENSE',
  'Province outlines': 'portal/public/province-outlines.LICENSE.txt',
}

const read = (path: string) => readFileSync(join(ROOT, path), 'utf8').trim()

/** Libraries may be shipped only with their notices, which the bundles have lost. Each bundle has left a list of its own. */
export function writeNotices() {
  const lists = globSync('dist/**/*.notices.json', { cwd: ROOT })
  const libraries: Notice[] = lists.flatMap((list) => JSON.parse(read(list)))
  const others = Object.entries(OTHER_NOTICES).map(([name, path]): Notice => ({ name, text: read(path) }))
  const notices = [...libraries, ...others].map(({ name, version = '', identifier, text = identifier }) =>
    [`${name} ${version}`.trim(), text].join('\n\n'),
  )
  writeFileSync(join(ROOT, NOTICES), [...new Set(notices)].sort().join(`\n\n${'-'.repeat(80)}\n\n`))
  for (const list of lists) rmSync(join(ROOT, list))
}
