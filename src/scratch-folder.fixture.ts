import { mkdirSync, mkdtempSync, rmSync, truncateSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { onTestFinished } from 'vitest'

/** Creates a folder for one test. A number creates a file of that many bytes, which takes no disk space. */
export function scratchFolder(files: Record<string, string | number | Uint8Array> = {}) {
  const folder = mkdtempSync(join(tmpdir(), 'brivok-'))
  onTestFinished(() => rmSync(folder, { recursive: true, force: true }))
  const at = (name = '') => join(folder, name)
  for (const [name, content] of Object.entries(files)) {
    mkdirSync(dirname(at(name)), { recursive: true })
    writeFileSync(at(name), typeof content === 'number' ? '' : content)
    if (typeof content === 'number') truncateSync(at(name), content)
  }
  return at
}
