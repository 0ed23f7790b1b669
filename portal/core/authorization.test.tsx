import { expect, test } from 'vitest'
import { safeAuthorizationUrl } from './authorization.ts'

const GOOGLE = 'https://accounts.google.com'

test.for<[address: unknown, origin: string | undefined, followed: boolean]>([
  ['https://login.example/allow?state=1', undefined, true],
  [`${GOOGLE}/o/oauth2`, GOOGLE, true],
  ['/api/mail/consent/1', GOOGLE, true],
  [`${GOOGLE}.evil.example/`, GOOGLE, false],
  ['https://accounts.google.com@evil.example/', undefined, false],
  ['http://login.example/', undefined, false],
  ['javascript:alert(1)', undefined, false],
  ['//evil.example/api/x', undefined, false],
  ['/api/../login', undefined, false],
  [undefined, undefined, false],
])('the URL %s is opened if %s is the required origin: %s', ([address, origin, followed]) => {
  expect(safeAuthorizationUrl(address, origin)).toBe(followed ? address : undefined)
})
