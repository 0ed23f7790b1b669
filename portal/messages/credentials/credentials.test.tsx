import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { patchConversation, removeConversations } from '#conversations/conversationStore.ts'
import { loadDraft } from '#core/drafts.ts'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { errorResponse, fakeServer, type RecordedRequest } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { initialCredentials } from './credentialRules.ts'
import { BANK_REQUEST, FILE_SERVER } from './credentials.fixture.ts'
import { InboxHookCard } from './InboxHookCard.tsx'
import { SecureConnectionLauncher } from './SecureConnectionLauncher.tsx'
import { WorkerRequestCard } from './WorkerRequestCard.tsx'

afterEach(() => removeConversations(() => true))

const button = (name: string) => page.getByRole('button', { name })
const field = (name: string) => page.getByLabelText(name, { exact: true })
const sentBodies = (requests: RecordedRequest[], end: string) =>
  requests.filter(({ method, path }) => method !== 'GET' && path.endsWith(end)).map(({ body }) => body)
const once = (first: () => unknown, later: () => unknown) => vi.fn(later).mockImplementationOnce(first)

test('a file server can be saved only with a fingerprint that was confirmed for its current data', async () => {
  const refusal = Promise.withResolvers<Response>()
  const late = Promise.withResolvers<object>()
  const requests = fakeServer({
    'POST /api/secure-connections': FILE_SERVER,
    'GET /api/secure-connections/s1': once(errorResponse(500, 'Falló la lectura.'), () => FILE_SERVER),
    'POST /api/secure-connections/s1/huella': once(
      () => ({}),
      () => ({ huella: 'SHA256:abc' }),
    ).mockImplementationOnce(() => late.promise),
    'PUT /api/secure-connections/s1': once(
      () => refusal.promise,
      () => ({}),
    ),
  })
  const { cache } = await renderScreen(<SecureConnectionLauncher workerRequestId="r1" nombre="SFTP" />)
  await button('Cargar datos acá').click()
  await button('Volver a intentar').click()
  await expect.element(button('Guardar conexión')).toBeDisabled()

  await button('Detectar huella').click()
  await expect.element(page.getByText('No pudimos leer la huella', { exact: false })).toBeVisible()
  await button('Detectar huella').click()
  await field('Usuario').fill('uno')
  late.resolve({ huella: 'SHA256:of-another-server' })
  await expect.element(button('Detectar huella')).toBeVisible()
  await expect.element(field('Huella')).toHaveValue('')
  await button('Detectar huella').click()
  await page.getByRole('checkbox').click()
  await field('Usuario').fill('otro')
  await expect.element(button('Guardar conexión')).toBeDisabled()
  await page.getByRole('checkbox').click()
  await field('Clave').fill('secreta')
  await button('Guardar conexión').click()
  await userEvent.keyboard('{Escape}')
  refusal.resolve(errorResponse(400, 'Clave rechazada.')())
  await expect.element(page.getByRole('alert')).toHaveTextContent('Clave rechazada.')
  await button('Guardar conexión').click()

  await expect.element(page.getByText('La conexión ya está guardada.')).toBeVisible()
  const sent = { values: { usuario: 'otro', clave: 'secreta', huella: 'SHA256:abc' } }
  expect(sentBodies(requests, '/s1')).toEqual([sent, sent])
  expect(cache.getQueryCache().getAll()).toEqual([])
})

test('credentials are not lost without confirmation and go only to the server; the agent is told of them once it is idle, and again if that message was rejected', async () => {
  const answer = () => new Response('data: {"type":"done"}\n\n', { headers: { 'content-type': 'text/event-stream' } })
  const requests = fakeServer({
    'PUT /api/connections/Macro': {},
    'POST /api/conversations/c1/chat': once(errorResponse(429, 'Sin cupo.'), answer),
  })
  patchConversation('c1', { streaming: true })
  await renderScreen(
    <>
      <WorkerRequestCard r={BANK_REQUEST} cid="c1" />
      <ConfirmDialogHost />
    </>,
  )
  await button('Cargar datos acá').click()
  await expect.element(page.getByText('El acceso pide el token en cada ingreso', { exact: false })).toBeVisible()
  await userEvent.upload(field('Certificado'), new File([new Uint8Array(65_536).fill(255)], 'justo.crt'))
  await userEvent.upload(field('Certificado'), new File([new Uint8Array(65_537)], 'grande.crt'))
  await expect
    .element(page.getByRole('alert'))
    .toHaveTextContent('El archivo es más grande de lo esperado para un certificado.')
  await expect.element(page.getByText('Listo: justo.crt')).toBeVisible()
  await field('Clave').fill(' secreta')
  await userEvent.keyboard('{Escape}')
  await button('Cancelar').click()
  await field('Clave').click()
  await userEvent.keyboard('{Enter}')

  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  const certificado = btoa('\xff'.repeat(65_536))
  expect(sentBodies(requests, '/Macro')).toEqual([{ usuario: 'cruzdelsur', clave: ' secreta', certificado }])
  const text = 'Ya guardé los datos de Banco Macro. Seguí con lo que te pedí.'
  expect([sentBodies(requests, '/chat'), loadDraft('c1')]).toEqual([[], ''])

  patchConversation('c1', { streaming: false })
  await expect.poll(() => sentBodies(requests, '/chat')).toMatchObject([{ text }])
  await button('Cargar datos acá').click()
  await button('Seguir en el chat').click()
  await expect.element(button('Seguimos en el chat…')).toBeDisabled()
  await expect.poll(() => sentBodies(requests, '/chat')).toMatchObject([{ text }, { text }])
})

test("an inbox's key reaches the clipboard but is never rendered, and a failed copy is reported", async () => {
  const setup = { url: 'https://entrada.test/e1', clave: 'k-123' }
  const responses = [setup, { url: setup.url }, setup]
  let copied: string | undefined
  const write = vi.spyOn(navigator.clipboard, 'write').mockImplementation(async ([item]) => {
    const blob = await item?.getType('text/plain')
    if (!responses.length) throw new Error()
    copied = await blob?.text()
  })
  // Safari allows copying only directly in the click, so it must not wait for the response.
  const respondOnceCopying = () =>
    vi.waitFor(() => {
      expect(write).toHaveBeenCalledTimes(4 - responses.length)
      return responses.shift()
    })
  fakeServer({ 'GET /api/inbox/hooks/e1': respondOnceCopying })
  await renderScreen(<InboxHookCard id="e1" nombre="Pedidos" />)
  await button('Copiar instrucciones').click()
  await expect.element(button('Instrucciones copiadas')).toBeVisible()
  expect(copied).toMatch(/^Dirección: https:\/\/entrada.test\/e1\n(.+\n){6}Clave: k-123$/)
  expect(document.body.innerHTML).not.toContain('k-123')

  // First the response lacks the key, then the clipboard rejects it.
  for (const remaining of [1, 0]) {
    await button('Copiar clave').click()
    await expect.element(page.getByRole('alert')).toHaveTextContent('No se pudo copiar.')
    await expect.poll(() => responses.length).toBe(remaining)
  }
  await expect.element(button('Copiar clave')).toBeVisible()
})

test("a bank's form starts only with values that the user can read, so that none can be a stranger's server", () => {
  const known = Object.fromEntries(BANK_REQUEST.campos.map(({ key }) => [key, 'ajeno.example']))
  expect(initialCredentials(known, BANK_REQUEST.campos)).toEqual({ usuario: 'ajeno.example' })
})
