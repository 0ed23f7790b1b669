import { globSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { ROOT } from './folders.ts'

type Notice = { name: string; version?: string; identifier?: string; text?: string }

export const NOTICES = 'dist/portal/LICENSES.txt'

const read = (path: string) => readFileSync(join(ROOT, path), 'utf8').trim()
/** What no script imports. */
const OTHERS: Notice[] = [
  { name: 'Manrope', text: read('node_modules/@fontsource-variable/manrope/LICENSE') },
  { name: 'Tailwind CSS', text: read('node_modules/tailwindcss/LICENSE') },
  { name: 'Province outlines', text: read('portal/public/province-outlines.LICENSE.txt') },
]

/** Libraries may be shipped only with their notices, which the bundles have lost. Each bundle has left a list of its own. */
export function writeNotices() {
  const lists = globSync('dist/**/*.notices.json', { cwd: ROOT })
  const libraries: Notice[] = lists.flatMap((list) => JSON.parse(read(list)))
  const notices = [...libraries, ...OTHERS].map(({ name, version = '', identifier, text = identifier }) =>
    [`${name} ${version}`.trim(), text].join('\n\n'),
  )
  writeFileSync(join(ROOT, NOTICES), [...new Set(notices)].sort().join(`\n\n${'-'.repeat(80)}\n\n`))
  for (const list of lists) rmSync(join(ROOT, list))
}
