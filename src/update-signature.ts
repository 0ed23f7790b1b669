import { basename } from 'node:path'
import { verifySignature } from 'electron-updater/out/windowsExecutableCodeSignatureVerifier.js'

const PLAIN_NAME = /^[\w .+-]+$/
/** A warning that also occurs for valid signatures, because the packager stores only the publisher's common name. */
const HARMLESS_WARNING = 'Signature validated using only CN'

/**
 * Returns why an installer is rejected, or null. If PowerShell is missing or blocked, the update client accepts every
 * installer and only logs a warning. So each warning rejects the installer, except for one that is harmless.
 */
export async function findInstallerProblem(publishers: string[], installer: string): Promise<string | null> {
  // The name comes from the update feed and becomes part of a PowerShell command. Allow no quotes, not even typographic
  // ones, since PowerShell accepts those too.
  if (!PLAIN_NAME.test(basename(installer))) return 'The name of the installer is not a plain one.'
  const warnings: string[] = []
  const addWarning = (message: unknown) => void warnings.push(String(message))
  const problem = await verifySignature(publishers, installer, { info() {}, warn: addWarning, error: addWarning })
  return problem ?? warnings.find((warning) => !warning.startsWith(HARMLESS_WARNING)) ?? null
}
