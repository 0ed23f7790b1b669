import { basename } from 'node:path'
import { verifySignature } from 'electron-updater/out/windowsExecutableCodeSignatureVerifier.js'

const PLAIN_NAME = /^[\w .+-]+$/
/** The signature holds; the packager just names a publisher by the common name alone. */
const HARMLESS_WARNING = 'Signature validated using only CN'

/**
 * Why an installer is refused, or null. The update client's own check lets everything pass when PowerShell is missing
 * or blocked, and only warns of it. So every warning refuses, but for the one that is known to be harmless.
 */
export async function installerProblem(publishers: string[], installer: string): Promise<string | null> {
  // The feed chooses the name, and it becomes part of a command in which typographic quotes end a text too.
  if (!PLAIN_NAME.test(basename(installer))) return 'The name of the installer is not a plain one.'
  const warnings: string[] = []
  const note = (message: unknown) => void warnings.push(String(message))
  const objection = await verifySignature(publishers, installer, { info() {}, warn: note, error: note })
  return objection ?? warnings.find((warning) => !warning.startsWith(HARMLESS_WARNING)) ?? null
}
