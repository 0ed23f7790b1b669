import { asRecord } from '#base/values.ts'
import { abortableDelay } from '../../api/timing.ts'
import { CALLBACK_PATH } from './signInRequest.ts'

const REQUEST_LIMIT_MS = 15_000
const POLL_EVERY_MS = 2000

type Options = {
  origin: string
  openAuth: (url: string) => Promise<void>
  signal: AbortSignal
  request?: typeof fetch
}

function encodeBase64Url(bytes: Uint8Array): string {
  return btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replaceAll('=', '')
}

const randomSecret = () => encodeBase64Url(crypto.getRandomValues(new Uint8Array(32)))

async function hashVerifier(verifier: string): Promise<string> {
  return encodeBase64Url(new Uint8Array(await crypto.subtle.digest('SHA-256', new TextEncoder().encode(verifier))))
}

function failSignInUnless(condition: unknown) {
  if (!condition) throw new Error('No pudimos completar el ingreso. Volvé a intentarlo.')
}

/**
 * Signs in through the phone's browser, and resolves when the user is signed in. The browser gets only a hash of the
 * secret verifier. The app sends the verifier itself to the server, as proof that it started the sign-in.
 */
export async function mobileBrowserSignIn({ origin, openAuth, signal, request = fetch }: Options) {
  async function fetchJson(path: string, body?: object) {
    signal.throwIfAborted()
    const response = await request(origin + path, {
      ...(body && { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify(body) }),
      credentials: 'same-origin',
      redirect: 'error',
      signal: AbortSignal.any([signal, AbortSignal.timeout(REQUEST_LIMIT_MS)]),
    })
    return { ok: response.ok, status: response.status, body: asRecord(await response.json()) }
  }

  const offer = await fetchJson('/api/auth/desktop/status')
  failSignInUnless(offer.ok && offer.body.poll === true && offer.body.public_callback === true)

  const code_verifier = randomSecret()
  const code_challenge = await hashVerifier(code_verifier)
  const redirect_uri = origin + CALLBACK_PATH
  const query = new URLSearchParams({ redirect_uri, state: randomSecret(), code_challenge, return_mode: 'poll' })
  signal.throwIfAborted()
  await openAuth(`${origin}/desktop-login?${query}`)

  const poll = () => fetchJson('/api/auth/desktop/poll', { code_verifier, redirect_uri })
  let response = await poll()
  while (response.status === 202) {
    failSignInUnless(response.body.pending === true)
    await abortableDelay(POLL_EVERY_MS, signal)
    response = await poll()
  }
  failSignInUnless(response.ok && response.body.ok === true)

  const session = await fetchJson('/api/auth/status')
  failSignInUnless(session.ok && session.body.user)
}
