import { expect, test } from 'vitest'
import { isRedirectForRequest, isValidSignInRequest } from './signInRequest.ts'

const SERVER = 'https://portal.example'
const request = { redirect_uri: `${SERVER}/auth/callback`, state: 's'.repeat(43), code_challenge: 'c'.repeat(43) }

test.each([
  [{}, true],
  [{ redirect_uri: 'http://127.0.0.1:1024/auth/callback' }, true],
  [{ redirect_uri: 'http://127.0.0.1:1023/auth/callback' }, false],
  [{ redirect_uri: 'http://127.0.0.1/auth/callback' }, false],
  [{ redirect_uri: 'http://localhost:5000/auth/callback' }, false],
  [{ redirect_uri: 'https://127.0.0.1:5000/auth/callback' }, false],
  [{ redirect_uri: 'http://127.0.0.1:5000/auth/callback?x=1' }, false],
  [{ redirect_uri: 'http://127.0.0.1:5000@evil.example/auth/callback' }, false],
  [{ redirect_uri: `${SERVER}.evil.example/auth/callback` }, false],
  [{ state: 's'.repeat(31) }, false],
  [{ code_challenge: `${'c'.repeat(43)}=` }, false],
])('a request with %o is valid: %s', (change, valid) => {
  expect(isValidSignInRequest({ ...request, ...change }, SERVER)).toBe(valid)
})

test.each([
  [`${SERVER}/auth/callback?code=1&state=${request.state}`, true],
  [`${SERVER}/auth/callback?state=other`, false],
  [`${SERVER}/elsewhere?state=${request.state}`, false],
  [`https://evil.example/auth/callback?state=${request.state}`, false],
  ['', false],
])('%s is a redirect for the request: %s', (address, isRedirect) => {
  expect(isRedirectForRequest(address, request)).toBe(isRedirect)
})
