import { expect, test } from 'vitest'
import { safeApiPath, safeImageSource, safePortalPath, safeWebUrl } from './safeUrls.ts'

const accepted = (address: string) =>
  Object.entries({
    safePortalPath,
    safeApiPath,
    safeWebUrl,
    safeImageSource,
  })
    .filter(([, check]) => check(address))
    .map(([name]) => name)

test.each([
  ['/facturacion?tab=clientes', ['safePortalPath']],
  ['/api/files/7', ['safeApiPath', 'safeImageSource']],
  ['/api/%65vents?cursor=1', ['safeApiPath']],
  ['/api/widgets/7/vist%61', []],
  ['https://banco.example/logo.png', ['safeWebUrl']],
  ['http://banco.example/logo.png', ['safeWebUrl']],
  ['data:image/png;base64,AAAA', ['safeImageSource']],
  [`http://${location.host}/portal/clave`, ['safeWebUrl']],
  [`https://${location.host}/compartido/A-b_7`, ['safeWebUrl']],
  [`https://${location.host}/en/terms/`, ['safeWebUrl']],
  [`https://${location.host}/compartido/%2e%2e/desktop-login`, []],
  [`https://${location.host}/compartido/..%2fdesktop-login`, []],
  [`https://${location.host}/terminos//desktop-login`, []],
  // On this page a program is given access to the account.
  ['/desktop-login?state=1', []],
  [`https://${location.host}/desktop-login?state=1`, []],
  [`https://${location.host}/oauth/authorize?client_id=1`, []],
  ['/no-existe', []],
  ['//evil.example/login', []],
  ['/\\evil.example/api/x', []],
  ['/\t/evil.example/login', []],
  ['/api/../logout', []],
  ['/api/%2e%2e/logout', []],
  ['javascript:alert(1)', []],
  ['data:text/html,<script>', []],
])('%s passes %j', (address, checks) => {
  expect(accepted(address)).toEqual(checks)
})

test('a full URL counts as an API path only on our own origin', () => {
  expect(safeApiPath(`${location.origin}/api/files/7?v=2`)).toBe('/api/files/7?v=2')
  expect(safeApiPath(`${location.origin}@evil.example/api/files/7`)).toBeUndefined()
})
