import { expect, test, vi } from 'vitest'
import { connectMarketplace } from './commerce.ts'
import { connectFigma } from './figma.ts'
import { connectInvoiceMail } from './invoice-mail.ts'

const serverUrl = 'https://brivok.test'
const TOKEN = 'a'.repeat(43)
const PROOF = `code_challenge_method=S256&code_challenge=${TOKEN}`
const SERVICES = {
  marketplace: {
    connect: connectMarketplace,
    url: `https://auth.mercadolibre.com.ar/authorization?redirect_uri=${serverUrl}/api/commerce/mercadolibre/callback&state=ml.${TOKEN}&${PROOF}`,
  },
  figma: {
    connect: connectFigma,
    url: `https://www.figma.com/oauth?redirect_uri=${serverUrl}/api/figma/callback&state=figma.${TOKEN}&${PROOF}&response_type=code&scope=current_user:read+file_content:read`,
  },
  mail: {
    connect: connectInvoiceMail,
    url: `https://accounts.google.com/o/oauth2/v2/auth?redirect_uri=${serverUrl}/api/mail/callback&state=invoice.${TOKEN}&scope=email+https://www.googleapis.com/auth/gmail.send`,
  },
}

async function attempt(service: keyof typeof SERVICES, fetchRemote: () => Promise<Response>) {
  const openBrowser = vi.fn(async () => {})
  const failure = await SERVICES[service]
    .connect({ serverUrl, fetchRemote, openBrowser })
    .catch((error) => error.message)
  return { failure, opened: openBrowser.mock.calls.flat() }
}

test.each([
  ['marketplace', '.com.ar', '.com.mx'],
  ['marketplace', 'https://auth', 'https://user@auth'],
  ['marketplace', 'https://auth', 'blob:https://auth'],
  ['marketplace', '/authorization', '/authorization/x'],
  ['marketplace', 'ml.a', 'ml.'],
  ['marketplace', 'S256', 'plain'],
  ['marketplace', 'brivok.test', 'evil.test'],
  ['figma', 'file_content:read', 'file_content:read+file_content:write'],
  ['figma', 'code_challenge=a', 'code_challenge='],
  ['figma', 'response_type=code', 'response_type=token'],
  ['mail', 'invoice.', 'service.'],
  ['mail', 'gmail.send', 'gmail.send.all'],
] as const)('%s opens its address, but not with %s changed to %s', async (service, right, wrong) => {
  const { url } = SERVICES[service]
  expect(await attempt(service, async () => Response.json({ url }))).toEqual({ opened: [url] })
  expect(await attempt(service, async () => Response.json({ url: url.replace(right, wrong) }))).toEqual({
    failure: expect.stringContaining('La dirección de conexión'),
    opened: [],
  })
})

test.each([
  [async () => Response.json({ url: SERVICES.figma.url }, { status: 403 }), 'No pudimos iniciar la conexión de Figma'],
  [() => Promise.reject(new Error('net::ERR_FAILED')), 'No pudimos iniciar la conexión de Figma'],
  [async () => new Response('<html>'), 'Figma no confirmó'],
])('a connection that cannot start shows an error message (%#)', async (fetchRemote, sentence) => {
  expect(await attempt('figma', fetchRemote)).toEqual({ failure: expect.stringContaining(sentence), opened: [] })
})
