import { globSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { ROOT } from './folders.ts'

type Notice = { name: string; version?: string; identifier?: string; text?: string }

export const NOTICES_FILE = 'dist/portal/LICENSES.txt'

/** The licenses of what is shipped although no script imports it. */
const OTHER_NOTICES = {
  Manrope: 'node_modules/@fontsource-variable/manrope/LICENSE',
  'Tailwind CSS': 'node_modules/tailwindcss/LICENSE',
  'Adobe CMap resources': 'node_modules/pdfjs-dist/cmaps/LICENSE',
  'Province outlines': 'portal/public/province-outlines.LICENSE.txt',
}

const readProjectFile = (path: string) => readFileSync(join(ROOT, path), 'utf8').trim()

/**
 * Writes the licenses of all libraries into one file, since bundling removes them. Merges the lists that the bundles
 * have written (`*.notices.json`).
 */
export function writeLicenseNotices() {
  const lists = globSync('dist/**/*.notices.json', { cwd: ROOT })
  const libraries: Notice[] = lists.flatMap((list) => JSON.parse(readProjectFile(list)))
  const others = Object.entries(OTHER_NOTICES).map(([name, path]): Notice => ({ name, text: readProjectFile(path) }))
  const notices = [...libraries, ...others].map(({ name, version = '', identifier, text = identifier }) =>
    [`${name} ${version}`.trim(), text].join('\n\n'),
  )
  writeFileSync(join(ROOT, NOTICES_FILE), [...new Set(notices)].sort().join(`\n\n${'-'.repeat(80)}\n\n`))
  for (const list of lists) rmSync(join(ROOT, list))
}
