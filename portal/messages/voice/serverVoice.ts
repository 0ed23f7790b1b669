import { apiUrl, path } from '#core/api/path.ts'
import { postJson } from '#core/api/request.ts'

const NO_VOICE_STATUS = 501

/**
 * Whether the server has responded that it cannot create speech. In that case, no more requests are sent until the page
 * is reloaded.
 */
let serverHasNoVoice = false

const canPlayOpus = () => typeof Audio === 'function' && Boolean(new Audio().canPlayType('audio/ogg; codecs="opus"'))

/** Fetches the text as speech from the server. Never rejects: returns undefined after any error. */
export async function fetchServerVoice(texto: string, signal: AbortSignal): Promise<Blob | undefined> {
  if (serverHasNoVoice || !canPlayOpus()) return undefined
  try {
    const headers = { 'content-type': 'application/json' }
    const response = await fetch(apiUrl(path`/voz`), { ...postJson({ texto }), headers, signal })
    if (response.status === NO_VOICE_STATUS) serverHasNoVoice = true
    return response.ok ? await response.blob() : undefined
  } catch {
    return undefined
  }
}
