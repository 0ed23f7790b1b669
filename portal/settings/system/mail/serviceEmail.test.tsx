/*
 * Tests the mail cards and Google's return page in a rendered screen against a fake server. The
 * sender tests share a helper whose settings object is changed by saving, so a later read returns
 * what was saved. Assertions look at both the visible form and the request bodies.
 */
import { expect, test } from 'vitest'
import { asRecord } from '#base/values.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { openPane } from '../../pane.fixture.tsx'
import { EmailSenderConnectedPage } from './EmailSenderConnectedPage.tsx'
import { ServiceEmailCard } from './ServiceEmailCard.tsx'
import { SharedInboxesCard } from './SharedInboxesCard.tsx'

/**
 * The host begins with `accounts.google.com` but belongs to another domain, so a check by prefix
 * would let it through, while a comparison of origins refuses it.
 */
const FOREIGN = { url: 'https://accounts.google.com.evil.example/' }

/**
 * `more` overrides the stored settings, and `responses` comes last so that a test can replace a
 * default route.
 */
function openSender(more: object, responses: Parameters<typeof openPane>[2] = {}) {
  const stored = { provider: 'google', senderName: 'BRIVOK', senderEmail: 'hola@sur.test', hasKey: false, ...more }
  return openPane(<ServiceEmailCard />, 'admin', {
    'GET /api/system/service-email': () => stored,
    'PUT /api/system/service-email': ({ body }) => {
      // The key is taken out and never stored for reading; later reads only learn from `hasKey`
      // that there is one.
      const { apiKey, ...settings } = asRecord(body)
      // Changes `stored` in place, which is what makes the next GET return the saved values.
      return Object.assign(stored, settings, apiKey ? { hasKey: true } : {})
    },
    'GET /api/system/service-email/google': { email: '', available: true },
    ...responses,
  })
}

test('if the authorization fails, the form shows the stored values, with the welcome mails off', async () => {
  const { screen, button, writes } = await openSender(
    { onboardingEnabled: false },
    { 'POST /api/system/service-email/google/start': FOREIGN },
  )
  // Ticks the box in the draft only. Authorizing must undo this, as it saves with the welcome
  // mails off.
  await screen.getByRole('checkbox').click()
  await screen.getByLabelText('Correo del remitente').fill('equipo@sur.test')
  await button('Autorizar mi Gmail').click()
  await expect.element(screen.getByText('No pudimos abrir Google.')).toBeVisible()
  await expect.element(screen.getByRole('checkbox')).not.toBeChecked()
  await expect.element(screen.getByLabelText('Correo del remitente')).toHaveValue('equipo@sur.test')
  expect(writes().map(([, body]) => body)).toMatchObject([{ onboardingEnabled: false }, { email: 'equipo@sur.test' }])
})

test('text typed while the authorization saves the form is kept, but the checkbox stays off', async () => {
  // Keeps the save pending, to leave time for typing between the click and the server's answer.
  const saved = Promise.withResolvers<object>()
  const { screen, button } = await openSender(
    { onboardingEnabled: false },
    { 'PUT /api/system/service-email': () => saved.promise, 'POST /api/system/service-email/google/start': FOREIGN },
  )
  await screen.getByRole('checkbox').click()
  await button('Autorizar mi Gmail').click()
  await screen.getByLabelText('Cargo o equipo').fill('Soporte')
  // The authorization starts only after the save, so the error expected next can't appear before
  // this.
  saved.resolve({})
  await expect.element(screen.getByText('No pudimos abrir Google.')).toBeVisible()
  await expect.element(screen.getByRole('checkbox')).not.toBeChecked()
  await expect.element(screen.getByLabelText('Cargo o equipo')).toHaveValue('Soporte')
})

test('the inboxes open no unsafe URL, and are authorized for the known account', async () => {
  const { screen, button, writes } = await openPane(<SharedInboxesCard />, 'admin', {
    'GET /api/system/inbox-google': { ready: true, email: 'it@sur.test' },
    'POST /api/system/inbox-google/start': { url: 'javascript:void 0' },
  })
  // Nothing is typed first, so the address must come from the connection the server reported.
  await button('Renovar autorización').click()
  await expect.element(screen.getByRole('alert')).toMatchTextContent('su dirección no es segura')
  // The request was sent; it is the URL in its answer that is refused.
  expect(writes()[0]?.[1]).toEqual({ email: 'it@sur.test' })
})

test('a sending key is required once, sent once and then cleared', async () => {
  const { screen, button, writes } = await openSender({ provider: 'resend' })
  const key = screen.getByLabelText('Clave de envío de Resend')
  // Sends nothing, because the required key is still empty. That is why only two writes are
  // expected at the end.
  await button('Guardar correos').click()
  await key.fill('re_123')
  await button('Guardar correos').click()
  // `hasKey` becomes true with the refetch after saving, so this also waits for the new settings
  // before the last click.
  await expect.element(key).not.toBeRequired()
  await expect.element(key).toHaveValue('')
  await button('Guardar correos').click()
  // The second save has no `apiKey` at all, which leaves the stored key as it is.
  await expect.poll(() => writes().map(([, body]) => asRecord(body).apiKey)).toEqual(['re_123', undefined])
})

test('without a Google client, the card to set one up shows, and Gmail cannot be authorized', async () => {
  const { screen, button } = await openSender({}, { 'GET /api/system/service-email/google': { available: false } })
  await expect.element(screen.getByText('Google para BRIVOK')).toBeVisible()
  await expect.element(button('Autorizar mi Gmail')).toBeDisabled()
  // The stored settings have no `ready`, so the test button isn't rendered.
  await expect.element(button('Enviar correo de prueba')).not.toBeInTheDocument()
})

// The two connections answer with different addresses, so the text shows which one was asked. The
// last two rows prove that `result=ok` isn't enough: an empty address and a 401 both count as
// unconfirmed.
test.each([
  ['result=ok&bandejas=1', { email: 'hola@sur.test' }, 'Google confirmó it@sur.test.'],
  ['result=ok&bandejas=2', { email: 'hola@sur.test' }, 'Google confirmó hola@sur.test.'],
  ['result=cancelado', { email: 'hola@sur.test' }, 'No pudimos confirmar'],
  ['result=ok', { email: '' }, 'No pudimos confirmar'],
  ['result=ok', errorResponse(401), 'No pudimos confirmar'],
])('the return page with ?%s and %o says "%s"', async (query, sender, line) => {
  fakeServer({
    'GET /api/system/inbox-google': { email: 'it@sur.test' },
    'GET /api/system/service-email/google': sender,
  })
  const screen = await renderScreen(<EmailSenderConnectedPage />, { at: `/?${query}` })
  await expect.element(screen.getByText(line, { exact: false })).toBeVisible()
})
