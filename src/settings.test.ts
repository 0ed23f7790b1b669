import { expect, test } from 'vitest'
import { scratchFolder } from './scratch-folder.fixture.ts'
import { readSettings } from './settings.ts'

const STORED = { SERVER_URL: 'https://brivok.test/', AUTH_ORIGINS: ['https://login.test'] }
const fileWith = (content: string) => scratchFolder({ 'settings.json': content })('settings.json')

test('environment variables override the file (with or without a byte-order mark), but not for an installed program with a real server', () => {
  const file = fileWith(`\uFEFF${JSON.stringify(STORED)}`)
  expect(readSettings(file)).toEqual({ serverUrl: 'https://brivok.test', authOrigins: ['https://login.test'] })
  const environment = {
    BRIVOK_SERVER_URL: 'http://localhost:4780',
    BRIVOK_AUTH_ORIGINS: 'https://a.test, https://b.test',
  }
  expect(readSettings(file, environment)).toEqual({
    serverUrl: 'http://localhost:4780',
    authOrigins: ['https://a.test', 'https://b.test'],
  })
  expect(readSettings(file, environment, true)).toEqual(readSettings(file))
  const trial = fileWith(JSON.stringify({ ...STORED, SERVER_URL: 'http://localhost:1' }))
  expect(readSettings(trial, environment, true).serverUrl).toBe('http://localhost:4780')
})

test.each([
  ['SERVER_URL', undefined],
  ['SERVER_URL', 'http://brivok.test'],
  ['SERVER_URL', 'http://localhost.evil.test'],
  ['SERVER_URL', 'https://brivok.test/app'],
  ['AUTH_ORIGINS', ['http://login.test']],
  ['UPDATE_URL', 'http://localhost/updates'],
])('an invalid %s is named in the error: %j', (name, value) => {
  expect(() => readSettings(fileWith(JSON.stringify({ ...STORED, [name]: value })))).toThrow(`El ajuste ${name}`)
})

test('the error for an unreadable file names it', () => {
  expect(() => readSettings(fileWith('{'))).toThrow('settings.json')
})
