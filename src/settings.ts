import { readFileSync } from 'node:fs'
import { isRecord, parseJson } from '#base/values.ts'

export type Settings = {
  serverUrl: string
  /** The sign-in services whose pages may open in the program. */
  authOrigins: string[]
  /** The update feed. Without it the program never looks for updates. */
  updateUrl?: string
}

const LOOPBACK_HOSTS = ['localhost', '127.0.0.1', '[::1]']

function requireUrl(name: string, value: unknown, expected: string, isValid: (url: URL) => boolean): URL {
  const url = typeof value === 'string' ? URL.parse(value) : null
  if (url && !url.username && !url.password && isValid(url)) return url
  throw new Error(`El ajuste ${name} tiene que ser ${expected}. Su valor es ${JSON.stringify(value ?? null)}.`)
}

const isSecure = (url: URL) => url.protocol === 'https:'
const isLoopback = (url: URL) => url.protocol === 'http:' && LOOPBACK_HOSTS.includes(url.hostname)
const isOrigin = (url: URL) => url.href === `${url.origin}/`

function parseServerOrigin(value: unknown) {
  const expected = 'un origen https sin ruta (http solo vale para esta misma computadora)'
  return requireUrl('SERVER_URL', value, expected, (url) => isOrigin(url) && (isSecure(url) || isLoopback(url))).origin
}

function parseSignInOrigins(value: unknown) {
  const expected = 'una lista de orígenes https sin ruta'
  const entries = typeof value === 'string' ? value.split(',') : [value ?? []].flat()
  return entries.map(
    (entry) => requireUrl('AUTH_ORIGINS', entry, expected, (url) => isOrigin(url) && isSecure(url)).origin,
  )
}

/**
 * Reads the settings. An environment variable such as `BRIVOK_SERVER_URL` takes precedence over `SERVER_URL` in the
 * file. An installed program with a real server ignores these variables, so that nobody can redirect its users to
 * another server.
 */
export function readSettings(
  file: string,
  environment: Record<string, string | undefined> = {},
  isInstalled = false,
): Settings {
  const stored = parseJson(readFileSync(file, 'utf8').trim())
  if (!isRecord(stored)) throw new Error(`El archivo de ajustes ${file} tiene que contener un objeto JSON.`)
  const isFixed = isInstalled && parseServerOrigin(stored.SERVER_URL).startsWith('https:')
  const setting = (name: string) => (!isFixed && environment[`BRIVOK_${name}`]) || stored[name]
  const feed = setting('UPDATE_URL')
  return {
    serverUrl: parseServerOrigin(setting('SERVER_URL')),
    authOrigins: parseSignInOrigins(setting('AUTH_ORIGINS')),
    updateUrl: feed ? requireUrl('UPDATE_URL', feed, 'una dirección https', isSecure).href : undefined,
  }
}
