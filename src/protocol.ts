import { readFile } from 'node:fs/promises'
import { extname, isAbsolute, join, relative } from 'node:path'
import { ENTRY_PAGE_HEADERS } from '#core/contentPolicy.ts'
import { routeOf } from '#core/routePaths.ts'
import { PUBLIC_ORIGIN_META } from '#core/safeUrls.ts'
import { isApiPath, type Origins, PORTAL_URL, sameOrigin } from './policy.ts'
import { relayToServer } from './relay.ts'
import type { FetchRemote } from './session-fetch.ts'

const MIME: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.webp': 'image/webp',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.woff2': 'font/woff2',
  '.ico': 'image/x-icon',
  // The decoders, symbol fonts and character maps of the PDF viewer.
  '.wasm': 'application/wasm',
  '.pfb': 'application/octet-stream',
  '.bcmap': 'application/octet-stream',
}

const ENTRY_PAGE = '/index.html'
const ASSET = /^\/(assets\/|entidades\/|index\.html$|(brivok-logo|favicon-[\w-]|apple-touch-icon)[\w.-]*$)/
const UNREACHABLE = 'No pudimos conectarnos a BRIVOK. Revisá tu conexión y volvé a intentar.'

/** A request with the origin of the page that made it, which Electron adds. Absent if the program made the request. */
type SchemeRequest = Request & { initiatorOrigin?: string }

const createEmptyResponse = (status: number) => new Response(null, { status })

/** Returns the portal's file for a path, or undefined if there is none. */
export function findPortalFile(pathname: string): string | undefined {
  if (routeOf(pathname)) return ENTRY_PAGE
  return ASSET.test(pathname) ? pathname : undefined
}

/** Returns the path of one of the portal's files on the disk. Throws if it would be outside of `root`. */
export function assetPath(root: string, pathname: string): string {
  const decoded = decodeURIComponent(pathname)
  const file = join(root, decoded)
  const below = relative(root, file)
  const climbs = decoded.includes('\\') || decoded.includes('\0') || decoded.split('/').includes('..')
  if (climbs || !below || below.startsWith('..') || isAbsolute(below)) throw new Error('Ruta no válida.')
  return file
}

type Options = { root: string; origins: Origins; fetchRemote: FetchRemote }

/** Returns the function that handles all requests to the portal's scheme. It never throws: failures are responses. */
export function createAppHandler({ root, origins, fetchRemote }: Options) {
  const publicOrigin = `<meta name="${PUBLIC_ORIGIN_META}" content="${origins.serverUrl}" />`

  async function serveFile(method: string, pathname: string): Promise<Response> {
    if (method !== 'GET' && method !== 'HEAD') return createEmptyResponse(405)
    const name = findPortalFile(pathname)
    if (!name) return createEmptyResponse(404)
    const file = assetPath(root, name)
    const type = MIME[extname(file)]
    if (!type) return createEmptyResponse(404)
    const bytes = await readFile(file)
    const isEntry = name === ENTRY_PAGE
    const content = isEntry ? bytes.toString().replace('</head>', `${publicOrigin}</head>`) : bytes
    const headers = { 'content-type': type, 'x-content-type-options': 'nosniff', ...(isEntry && ENTRY_PAGE_HEADERS) }
    return new Response(method === 'HEAD' ? null : content, { headers })
  }

  return async (request: SchemeRequest): Promise<Response> => {
    const { url, initiatorOrigin = PORTAL_URL } = request
    if (!sameOrigin(url, PORTAL_URL) || !sameOrigin(initiatorOrigin, PORTAL_URL)) return createEmptyResponse(403)
    try {
      const { pathname } = new URL(url)
      return await (isApiPath(pathname)
        ? relayToServer(request, origins, fetchRemote)
        : serveFile(request.method, pathname))
    } catch {
      // `unreachable` tells the portal that no response came from the server. Without it, the portal would advise the
      // user to repeat a change that the server may already have saved.
      return Response.json({ error: UNREACHABLE, unreachable: true }, { status: 503 })
    }
  }
}
