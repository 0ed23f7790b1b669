import { join } from 'node:path'
import type { Configuration } from 'electron-builder'
import { NOTICES_FILE } from './scripts/build-notices.ts'
import { APP_ID } from './src/policy.ts'
import { readSettings } from './src/settings.ts'

// Read only the file, like the installed program, and no environment variables.
const { serverUrl, updateUrl } = readSettings(join(import.meta.dirname, 'packaging', 'settings.json'))

const configuration = {
  appId: APP_ID,
  copyright: 'Gallimantra',
  // The tooltip of the shortcuts, in place of the English text in package.json.
  extraMetadata: { description: 'Tu espacio de trabajo, en tu PC.' },
  directories: { output: 'release', buildResources: 'packaging' },
  files: ['dist/desktop', 'dist/portal'],
  extraFiles: [{ from: NOTICES_FILE, to: 'LICENSES.libraries.txt' }],
  // Without `arch`, a computer with an ARM processor would build an installer that installs nothing on other PCs.
  win: { target: { target: 'nsis', arch: 'x64' }, icon: 'packaging/icon.ico', verifyUpdateCodeSignature: true },
  // biome-ignore lint/suspicious/noTemplateCurlyInString: the packager fills these in
  nsis: { oneClick: true, perMachine: false, artifactName: 'BRIVOK-AI-${version}.${ext}' },
  publish: updateUrl ? { provider: 'generic', url: updateUrl } : null,
  // An unsigned program would not know which publisher must have signed its updates.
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

/** Throws if the installer's program would reach no server. Otherwise nobody would notice before installing it. */
export default function configure(): Configuration {
  if (serverUrl.startsWith('https:') || process.env.BRIVOK_TRIAL) return configuration
  throw new Error(
    `SERVER_URL in packaging/settings.json is ${serverUrl}, which only this computer reaches. ` +
      'Put the real server there, or set BRIVOK_TRIAL=1 to make an installer for a trial here.',
  )
}
