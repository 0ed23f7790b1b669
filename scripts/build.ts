import { globSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { build } from 'vite'
import { buildDesktop } from './build-desktop.ts'
import { writeLicenseNotices } from './build-notices.ts'
import { ROOT } from './folders.ts'

const SOURCES = ['{portal,src,window-chrome,packaging}/**', 'scripts/build*', 'vite.config.ts', 'package-lock.json']
const STAMP = join(ROOT, 'dist', '.built')

const getModifiedTime = (path: string) => statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0

async function buildAll() {
  // Test runners set NODE_ENV to "test", which would put React's development build into the bundle.
  const { NODE_ENV } = process.env
  process.env.NODE_ENV = 'production'
  try {
    await Promise.all([build({ configFile: join(ROOT, 'vite.config.ts'), logLevel: 'warn' }), buildDesktop()])
  } finally {
    if (NODE_ENV) process.env.NODE_ENV = NODE_ENV
    else delete process.env.NODE_ENV
  }
  writeLicenseNotices()
  writeFileSync(STAMP, '')
}

export async function buildIfChanged() {
  const builtAt = getModifiedTime(STAMP)
  if (globSync(SOURCES, { cwd: ROOT }).some((path) => getModifiedTime(join(ROOT, path)) > builtAt)) await buildAll()
}

if (import.meta.main) await buildAll()
