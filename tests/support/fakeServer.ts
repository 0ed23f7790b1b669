import { vi } from 'vitest'

export type RecordedRequest = { method: string; path: string; query: URLSearchParams; headers: Headers; body: unknown }
type FakeResponse = object | ((request: RecordedRequest) => unknown)

/**
 * Responds to the page's requests from a table with keys like `'GET /api/auth/me'`, and returns the list of received
 * requests. A response is a JSON value, a `Response`, or a function that returns either. All other requests get a 404.
 */
export function fakeServer(responses: Record<string, FakeResponse> = {}): RecordedRequest[] {
  const requests: RecordedRequest[] = []
  vi.stubGlobal('fetch', async (address: string | URL, init: RequestInit = {}) => {
    init.signal?.throwIfAborted()
    const url = new URL(address, 'http://localhost')
    const request = {
      method: init.method ?? 'GET',
      path: url.pathname,
      query: url.searchParams,
      headers: new Headers(init.headers),
      body: typeof init.body === 'string' ? JSON.parse(init.body) : init.body,
    }
    requests.push(request)
    const response = responses[`${request.method} ${request.path}`] ?? errorResponse(404, 'No existe.')
    const result = typeof response === 'function' ? await response(request) : response
    return result instanceof Response ? result : Response.json(result ?? {})
  })
  return requests
}

export const errorResponse = (status: number, error?: string) => () => Response.json({ error }, { status })
