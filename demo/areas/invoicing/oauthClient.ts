// The server's OAuth client at another service, such as Google. Stores whether it has a secret, but not the secret.
import { asText } from '#base/values.ts'
import { type Demo, rejectRequest } from '../../demo.ts'

/** Returns the initial client. A server without the sample company has none yet. */
export function createOauthClient({ organizations }: Demo) {
  const hasSecret = organizations.some(({ sample }) => sample)
  return { clientId: hasSecret ? 'brivok-demo' : '', hasSecret }
}

export function saveOauthClient(stored: ReturnType<typeof createOauthClient>, sent: Record<string, unknown>) {
  const clientId = asText(sent.clientId).trim() || rejectRequest(400, 'Falta el identificador de la aplicación.')
  if (!stored.hasSecret && !asText(sent.clientSecret)) rejectRequest(400, 'Falta el secreto de la aplicación.')
  return Object.assign(stored, { clientId, hasSecret: true })
}
