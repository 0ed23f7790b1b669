import type { DesktopAuthRequest } from '../../api/accountRecords.ts'

export const CALLBACK_PATH = '/auth/callback'
/** How long a program waits for the user to confirm the sign-in in the browser. */
export const SIGN_IN_LIMIT_MS = 600_000

const LOOPBACK_CALLBACK = /^http:\/\/127\.0\.0\.1:(\d+)\/auth\/callback$/

function isLoopbackCallback(url: string): boolean {
  const port = Number(LOOPBACK_CALLBACK.exec(url)?.[1])
  return port >= 1024 && port <= 65_535
}

/** Whether a sign-in request is valid. It may redirect only to the server itself or to a program on this computer. */
export function isValidSignInRequest(request: DesktopAuthRequest, serverOrigin: string): boolean {
  return (
    (request.redirect_uri === serverOrigin + CALLBACK_PATH || isLoopbackCallback(request.redirect_uri)) &&
    /^[\w-]{32,128}$/.test(request.state) &&
    /^[\w-]{43}$/.test(request.code_challenge)
  )
}

export function isRedirectForRequest(redirectUrl: string, request: DesktopAuthRequest): boolean {
  const url = URL.parse(redirectUrl)
  return (
    url?.origin === new URL(request.redirect_uri).origin &&
    url.pathname === CALLBACK_PATH &&
    url.searchParams.get('state') === request.state
  )
}
