import { cpSync, rmSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { build, esmExternalRequirePlugin } from 'vite'
import { BUILT_DESKTOP, FONT_FILE, ROOT } from './folders.ts'

/** Bridge scripts must be single CommonJS files. The title bar is a `file:` page, so its script cannot be a module. */
const BUNDLES = [
  { entry: 'src/main.ts', file: 'main.js', format: 'es' },
  { entry: 'src/preload.ts', file: 'preload.cjs', format: 'cjs' },
  { entry: 'src/window-preload.ts', file: 'window-preload.cjs', format: 'cjs' },
  { entry: 'src/office-files/worker.ts', file: 'office-worker.cjs', format: 'cjs' },
  { entry: 'window-chrome/chrome.ts', file: 'window-chrome/chrome.js', format: 'iife' },
] as const

const COPIES = {
  'settings.json': 'packaging/settings.json',
  'icon.png': 'packaging/icon.png',
  'window-chrome/index.html': 'window-chrome/index.html',
  'window-chrome/chrome.css': 'window-chrome/chrome.css',
  'window-chrome/brivok-logo.svg': 'portal/public/brivok-logo.svg',
  'window-chrome/manrope.woff2': FONT_FILE,
}

/** Bundles a script with all its libraries, because the installed program has no `node_modules`. */
function bundle({ entry, file, format }: (typeof BUNDLES)[number]) {
  return build({
    root: ROOT,
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    ssr: { noExternal: true },
    // Leaves `electron` out of the bundle, and replaces the update client's `require` of it with an import.
    plugins: [esmExternalRequirePlugin({ external: ['electron'] })],
    build: {
      ssr: entry,
      outDir: BUILT_DESKTOP,
      emptyOutDir: false,
      license: { fileName: `${file}.notices.json` },
      target: 'node24',
      rolldownOptions: { output: { format, entryFileNames: file, codeSplitting: false } },
    },
  })
}

export async function buildDesktop() {
  rmSync(BUILT_DESKTOP, { recursive: true, force: true })
  await Promise.all(BUNDLES.map(bundle))
  for (const [file, source] of Object.entries(COPIES)) cpSync(resolve(ROOT, source), join(BUILT_DESKTOP, file))
}
