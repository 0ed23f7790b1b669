import { join } from 'node:path'
import type { Configuration } from 'electron-builder'
import { APP_ID } from './src/policy.ts'
import { readSettings } from './src/settings.ts'

// From the file alone, which is what the installed program will read.
const { updateUrl } = readSettings(join(import.meta.dirname, 'packaging', 'settings.json'))

export default {
  appId: APP_ID,
  copyright: 'Gallimantra',
  directories: { output: 'release', buildResources: 'packaging' },
  files: ['dist/desktop', 'dist/portal'],
  win: { target: 'nsis', icon: 'packaging/icon.ico', verifyUpdateCodeSignature: true },
  // biome-ignore lint/suspicious/noTemplateCurlyInString: the packager fills these in
  nsis: { oneClick: true, perMachine: false, artifactName: 'BRIVOK-AI-${version}.${ext}' },
  publish: updateUrl ? { provider: 'generic', url: updateUrl } : null,
  // An unsigned program would not know whose signature to demand of its updates.
  forceCodeSigning: Boolean(updateUrl),
  electronFuses: {
    runAsNode: false,
    enableNodeOptionsEnvironmentVariable: false,
    enableNodeCliInspectArguments: false,
    enableCookieEncryption: true,
    onlyLoadAppFromAsar: true,
    enableEmbeddedAsarIntegrityValidation: true,
  },
} satisfies Configuration
