import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { LeaveGuard } from '#kit/fields/LeaveGuard.tsx'
import { sessionEndStore } from '#kit/topbar/sessionEnd.ts'
import { restoreOrDiscardForms } from '#kit/unsaved/formRecovery.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { BOUNCED, INVOICE, REMINDER, SENT, STATUS } from './mail.fixture.ts'
import { OutgoingMailPage } from './OutgoingMailPage.tsx'

const API = '/api/outgoing-mail'
const PDF = { id: 'pdf', name: 'Factura.pdf' }

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const field = (name: string) => page.getByLabelText(name, { exact: true })
const heading = (name: string) => page.getByRole('heading', { name, exact: true })
const tab = (name: string) => page.getByRole('tab', { name, exact: false })
const clickInDialog = (name: string) => page.getByRole('dialog').getByRole('button', { name }).click()
const expectVisible = (text: string) => expect.element(page.getByText(text, { exact: true })).toBeVisible()

async function attachInvoice(customer = /Hotel Mirador/) {
  await field('Adjuntar comprobante PDF').click()
  await page.getByRole('option', { name: customer }).click()
}

async function open(responses: Parameters<typeof fakeServer>[0] = {}, { at = '/correo', width = 1200 } = {}) {
  await page.viewport(1280, 900)
  const requests = fakeServer({
    'GET /api/auth/me': { username: 'ana', name: 'Ana' },
    'GET /api/inbox/status': { habilitada: false },
    [`GET ${API}/status`]: STATUS,
    [`GET ${API}/drafts`]: [REMINDER, SENT],
    [`GET ${API}/drafts/d1`]: REMINDER,
    [`GET ${API}/drafts/d2`]: SENT,
    [`GET ${API}/invoicing-feed`]: [BOUNCED],
    [`GET ${API}/signature`]: { text: 'Ana Paz', autoAppend: false },
    [`GET ${API}/templates`]: [],
    [`GET ${API}/attachable-invoices`]: [INVOICE],
    ...responses,
  })
  const screen = await renderScreen(
    <div style={{ width }}>
      <OutgoingMailPage />
      <ConfirmDialogHost />
      <LeaveGuard />
    </div>,
    { at },
  )
  const sent = (path: string) =>
    requests.filter((one) => one.method !== 'GET' && one.path === API + path).map(({ body }) => body)
  return { ...screen, sent, query: () => screen.router.state.location.search }
}

test('the first mail opens automatically and follows the search, without hiding the result of a new connection', async () => {
  const { query } = await open({}, { at: '/correo?conexion=error' })
  await expect.poll(query).toBe('?conexion=error&borrador=d1')
  await expectVisible('No pudimos completar la conexión. Volvé a intentarlo.')
  await expectVisible('Hola, queda un <b>saldo</b>.')
  await field('Buscar correos').fill('papel')
  await expect.element(heading('Pedido')).toBeVisible()
  await field('Buscar correos').fill('nadie')
  await expect.element(heading('Un espacio para preparar tus correos')).toBeVisible()
  await expectVisible('No pudimos completar la conexión. Volvé a intentarlo.')
  await tab('Completados').click()
  await expect.poll(query).toBe('')
})

test('on a narrow page, the back button shows the list and focuses the row of the mail', async () => {
  const { query } = await open({}, { width: 800 })
  await expect.element(button(/Saldo pendiente/)).toBeVisible()
  button(/Saldo pendiente/)
    .element()
    .focus()
  await userEvent.keyboard('{ArrowDown}{Enter}')
  await expect.element(heading('Pedido')).toBeVisible()
  await button('Tus correos').click()
  await expect.element(button(/Pedido/)).toHaveFocus()
  expect(query()).toBe('')
})

test('without a mailbox the accounts panel opens automatically, and a failed disconnection shows its error', async () => {
  const accounts: Array<{ provider: string; email: string }> = []
  const { sent, cache } = await open({
    [`GET ${API}/status`]: () => ({ ...STATUS, accounts }),
    [`DELETE ${API}/accounts/google`]: errorResponse(409, 'Hay un envío en curso.'),
  })
  await expect.element(button('Conectar Gmail')).toBeEnabled()
  await expect.element(button('Conectar Outlook')).toBeDisabled()
  accounts.push(...STATUS.accounts, { provider: 'microsoft', email: 'ana@otra.test' })
  await cache.invalidateQueries({ queryKey: ['outgoing-mail', 'status'] })
  await button('2 cuentas').click()
  await button('Desconectar').first().click()
  await expectVisible('¿Desconectás ana@sur.test? Conservamos tus borradores.')
  await clickInDialog('Desconectar')
  await expectVisible('Hay un envío en curso.')
  expect(sent('/accounts/google')).toHaveLength(1)
})

test('sending uses the version from the confirmation dialog, and an error response is shown', async () => {
  const { sent, cache } = await open({ [`POST ${API}/drafts/d1`]: errorResponse(409, 'El correo cambió.') })
  await button('Revisar y enviar').click()
  await expectVisible(
    'Desde ana@sur.test Para: pagos@hotel.test, compras@hotel.test Copias: jefa@sur.test Asunto: Saldo pendiente 1 adjunto',
  )
  cache.setQueryData(['outgoing-mail', 'draft', 'd1'], { ...REMINDER, version: 4, to: ['otro@lado.test'] })
  await expect.element(page.getByText('otro@lado.test')).toBeInTheDocument()
  await clickInDialog('Enviar correo')
  await expectVisible('El correo cambió.')
  await expect.element(page.getByRole('article')).toHaveFocus()
  expect(sent('/drafts/d1')).toEqual([{ action: 'send', version: 3, confirmed: true }])
})

test('a text that has changed since the mail was opened is shown before it is sent, without large gaps', async () => {
  let body = 'Transferí al CBU 1.'
  const subject = `Saldos${'\u2003'.repeat(999)}Consulta`
  const { cache } = await open({ [`GET ${API}/drafts/d1`]: () => ({ ...REMINDER, subject, body }) })
  await expectVisible(body)
  body = `Gracias.${'\n'.repeat(99)}CBU 2`
  await cache.refetchQueries()
  const expectShortened = (role: 'article' | 'dialog') =>
    expect.poll(() => page.getByRole(role).element().textContent).toMatch(/Saldos\n\nConsulta.*Gracias\.\n\nCBU 2/s)
  await expectShortened('article')
  await button('Revisar y enviar').click()
  await expectShortened('dialog')
})

test('an action that was done despite a lost response shows no error and is not offered again', async () => {
  const drafts = [REMINDER, SENT]
  const loseResponse = (work: () => unknown) => () => {
    work()
    return errorResponse(500)()
  }
  const { sent, query } = await open({
    [`GET ${API}/drafts`]: () => drafts,
    [`GET ${API}/drafts/d1`]: () =>
      drafts.find(({ id }) => id === 'd1') ?? errorResponse(404, 'Ese correo ya no existe.')(),
    [`GET ${API}/drafts/d3`]: () => drafts[0],
    [`POST ${API}/drafts`]: ({ body }) =>
      loseResponse(() => drafts.unshift({ ...REMINDER, ...(body as object), id: 'd3', attachments: [] }))(),
    [`POST ${API}/drafts/d3`]: loseResponse(() => Object.assign(drafts[0] ?? {}, { state: 'sent' })),
    [`DELETE ${API}/drafts/d1`]: loseResponse(() => drafts.splice(drafts.indexOf(REMINDER), 1)),
  })
  await button('Descartar').click()
  await clickInDialog('Descartar')
  await expect.element(heading('Pedido')).toBeVisible()
  expect(page.getByRole('alert').elements()).toEqual([])

  await button('Nuevo correo').click()
  await field('Para').fill('ana@a.test')
  await field('Asunto').fill('Entrega')
  await field('Mensaje').fill('Llega el jueves. ')
  await button('Guardar para revisar').click()
  await expect.poll(query).toBe('?borrador=d3')

  await button('Revisar y enviar').click()
  await clickInDialog('Enviar correo')
  await expect.element(button('Seguimiento')).toBeVisible()
  expect(page.getByRole('alert').elements()).toEqual([])
  expect([sent('/drafts').length, sent('/drafts/d3').length]).toEqual([1, 1])
})

test('leaving a changed mail needs confirmation, be it by a tile, a row or the back button of the browser', async () => {
  const { router, query } = await open()
  await expect.poll(query).toBe('?borrador=d1')
  await button('Nuevo correo').click()
  await button('Insertar firma').click()
  for (const leave of [() => button(/^Por revisar/).click(), () => button(/Pedido/).click()]) {
    await leave()
    await clickInDialog('Cancelar')
    await expect.element(field('Mensaje')).toHaveValue('\n\nAna Paz')
  }
  void router.navigate(-1)
  await expect.element(page.getByText('Lo que escribiste en el formulario se va a perder.')).toBeVisible()
  await clickInDialog('Descartar cambios')
  await expect.element(heading('Saldo pendiente')).toBeVisible()
})

test('a late PDF is not attached to another mail, and saving waits until the PDF has arrived', async () => {
  const waiting: Array<(response: unknown) => void> = []
  const { sent } = await open({
    [`POST ${API}/attach-invoice`]: () => new Promise((resolve) => waiting.push(resolve)),
    [`POST ${API}/drafts`]: SENT,
  })
  await button('Editar').click()
  await attachInvoice()
  await button('Nuevo correo').click()
  await clickInDialog('Descartar cambios')
  await expect.element(heading('Nuevo correo')).toBeVisible()
  waiting[0]?.({ id: 'late', name: 'Tarde.pdf' })

  await field('Asunto').fill('Hola')
  await expect.element(field('Para')).toHaveValue('')
  await field('Para').fill('a@x.test;, b@x.test')
  await field('Mensaje').fill('Va adjunta.')
  await attachInvoice()
  await button('Guardar para revisar').click()
  waiting[1]?.(errorResponse(409, 'Sin disco.')())
  await expectVisible('No pudimos adjuntar Factura A 00003-00000012. Sin disco.')
  expect(sent('/drafts')).toEqual([])

  await attachInvoice()
  await button('Guardar para revisar').click()
  waiting[2]?.(PDF)
  await expect.element(heading('Pedido')).toBeVisible()
  expect(sent('/drafts')).toMatchObject([{ to: ['a@x.test', 'b@x.test'], attachments: ['pdf'] }])
})

test('a new mail that was requested before the accounts were loaded gets the right sender and the signature', async () => {
  let respond = (_: unknown) => {}
  await open({
    [`GET ${API}/status`]: () => new Promise((resolve) => (respond = resolve)),
    [`GET ${API}/signature`]: { text: 'Ana Paz', autoAppend: true },
  })
  await button('Nuevo correo').click()
  respond({ ...STATUS, accounts: [{ provider: 'microsoft', email: 'ana@otra.test' }] })
  await expect.element(field('Cuenta para enviar')).toHaveTextContent('ana@otra.test')
  await expect.element(field('Mensaje')).toHaveValue('\n\nAna Paz')
})

test('removing an attached invoice also removes its recipient, but not a typed subject', async () => {
  const right = { ...INVOICE, id: 'fac-2', customerName: 'Colegio Sur', customerEmail: 'pagos@colegio.test' }
  await open({
    [`GET ${API}/attachable-invoices`]: [INVOICE, right],
    [`POST ${API}/attach-invoice`]: PDF,
  })
  await button('Nuevo correo').click()
  await attachInvoice()
  await expect.element(field('Para')).toHaveValue('pagos@hotel.test')
  await field('Asunto').fill('Tu factura')
  await button('Quitar Factura.pdf').click()
  await expect.element(field('Para')).toHaveValue('')
  await attachInvoice(/Colegio Sur/)
  await expect.element(field('Para')).toHaveValue('pagos@colegio.test')
  await expect.element(field('Asunto')).toHaveValue('Tu factura')
})

test('if a draft was changed elsewhere, its edit can be saved as a new draft with text and attachments', async () => {
  let version = REMINDER.version
  const responses = [errorResponse(400, 'Falta algo.'), errorResponse(409, 'El correo cambió.'), () => SENT]
  const { sent } = await open({
    [`GET ${API}/drafts`]: () => [{ ...REMINDER, version }, SENT],
    [`POST ${API}/drafts`]: () => responses.shift()?.(),
  })
  await button('Editar').click()
  await field('Mensaje').fill('Lo mío.')
  await button('Guardar para revisar').click()
  await expectVisible('Falta algo.')
  await expect.element(button('Guardar para revisar')).toHaveFocus()
  version += 1
  await button('Guardar para revisar').click()
  await button('Guardar como borrador nuevo').click()
  await expect.element(heading('Pedido')).toBeVisible()
  const [, refused, beside] = sent('/drafts')
  expect(refused).toMatchObject({ draft: 'd1', version: 3 })
  expect(beside).toMatchObject({ body: 'Lo mío.', attachments: ['f1'] })
  expect(beside).not.toHaveProperty('draft')
})

test('if discarding, the feed or the signature fails, an error is shown instead of empty content', async () => {
  await open({
    [`DELETE ${API}/drafts/d1`]: errorResponse(409, 'No se descartó.'),
    [`GET ${API}/invoicing-feed`]: errorResponse(500, 'Sin envíos hoy.'),
    [`GET ${API}/signature`]: errorResponse(500, 'Sin firma hoy.'),
  })
  await button('Descartar').click()
  await clickInDialog('Descartar')
  await expectVisible('No se descartó.')
  await button(/^Envíos de facturas —/).click()
  await expectVisible('Sin envíos hoy.')
  await tab('Firmas y plantillas').click()
  await expectVisible('Sin firma hoy.')
  expect(button('Guardar firma').query()).toBeNull()
})

test('if refetching fails, the mails stay visible below an error message', async () => {
  let isServerUp = true
  const respondIfUp = (response: object) => () => (isServerUp ? response : errorResponse(500, 'Se cortó.')())
  const { cache } = await open({
    [`GET ${API}/drafts`]: respondIfUp([REMINDER, SENT]),
    [`GET ${API}/drafts/d1`]: respondIfUp(REMINDER),
  })
  await expectVisible('Hola, queda un <b>saldo</b>.')
  isServerUp = false
  await cache.refetchQueries()
  await expect.element(page.getByRole('alert').first()).toMatchTextContent('Se cortó.')
  await expect.element(button(/Saldo pendiente/)).toBeVisible()
  await expectVisible('Hola, queda un <b>saldo</b>.')
})

test('a count that is still loading is not shown as unavailable', async () => {
  await open({ [`GET ${API}/drafts`]: () => new Promise(() => {}) })
  await button(/^Envíos de facturas \d/).click()
  await expect.element(button('Borradores Listos para revisar y enviar')).toBeVisible()
})

test('a draft with missing fields is shown, and cannot be sent while its mailbox is not connected', async () => {
  const bare = { id: 'd9', version: 1, state: 'draft', provider: 'microsoft', to: null }
  await open({ [`GET ${API}/drafts`]: [null, bare], [`GET ${API}/drafts/d9`]: bare })
  await expectVisible('Outlook · Cuenta sin conectar')
  await expect.element(button('Revisar y enviar')).toBeDisabled()
  await tab('Facturación').click()
  await expectVisible('Reintentando · Rebotado')
  await expect
    .element(page.getByRole('link', { name: 'Ver comprobante' }))
    .toHaveAttribute('href', '/facturacion?tab=invoices&invoice=fac%2F1')
})

test('the preview of a text file is cut to a maximum length, and Escape returns the focus to its card', async () => {
  await open({ 'GET /api/exports/f1': () => new Response(`${'a;b\n'.repeat(12_500)}SOBRA`) })
  await button('detalle.CSV').click()
  const preview = page.getByRole('dialog', { name: 'Vista previa de detalle.CSV' })
  await expect.poll(() => preview.query()?.querySelector('pre')?.textContent.length).toBe(50_000)
  await userEvent.keyboard('{Escape}')
  await expect.element(button('detalle.CSV')).toHaveFocus()
})

test('a received mail is shown as plain text, and closing it or saving a template keeps the focus in place', async () => {
  // The invisible character after the name would reverse the address.
  const received = { asunto: '', de: 'Juan \u202e<moc.rus@sogap.la>' }
  await open({
    'GET /api/inbox/status': { habilitada: true, bandeja: { email: 'ana@bandeja.test', lista: true } },
    'GET /api/inbox/messages': { correos: [{ id: 'r1', ...received }] },
    'POST /api/inbox/message': { ...received, texto: '<img src=x> 40 cajas' },
    [`POST ${API}/templates`]: { ok: true },
  })
  await button('Ver recibidos').click()
  const row = button(/^\(Sin asunto\)/)
  await row.click()
  await expectVisible('<img src=x> 40 cajas')
  expect(page.getByText('Juan <moc.rus@sogap.la>').elements()).toHaveLength(2)
  await button('Cerrar mensaje').click()
  await expect.element(row).toHaveFocus()

  await tab('Firmas y plantillas').click()
  await field('Texto de la plantilla').fill('Va la factura.')
  await field('Nombre de la plantilla').fill('Factura')
  button('Guardar plantilla').element().focus()
  await userEvent.keyboard('{Enter}')
  await expect.element(field('Nombre de la plantilla')).toHaveValue('')
  await expect.element(button('Guardar plantilla')).toHaveFocus()
})

test('an unsaved template survives a switch of tabs, and leaving the page needs confirmation', async () => {
  const { router } = await open()
  const text = field('Texto de la plantilla')
  await tab('Firmas y plantillas').click()
  await text.fill('Va la factura.')
  await tab('Borradores').click()
  await tab('Firmas y plantillas').click()
  void router.navigate('/stock')
  await clickInDialog('Cancelar')
  await expect.element(text).toHaveValue('Va la factura.')
})

test('a template replaces subject and text, and undo brings the typed text back', async () => {
  const template = { id: 't1', name: 'Aviso', subject: 'Recordatorio', body: 'Queda un saldo.', scope: 'org' }
  await open({ [`GET ${API}/templates`]: [template] }, { at: '/correo?nuevo=1' })
  await field('Asunto').fill('Tercer aviso')
  await userEvent.type(field('Mensaje'), 'Hola')
  await field('Insertar plantilla rápida').click()
  await page.getByRole('option', { name: 'Aviso' }).click()
  await expect.element(field('Mensaje')).toHaveValue('Queda un saldo.')
  await expect.element(field('Asunto')).toHaveValue('Recordatorio')
  await field('Mensaje').click()
  await userEvent.keyboard('{Control>}z{/Control}')
  await expect.element(field('Mensaje')).toHaveValue('Hola')
})

test('saving an edited template keeps the changes that a colleague has just made to it', async () => {
  const stored = { id: 't1', name: 'Factura', subject: 'Tu factura', body: 'Va la factura.', scope: 'org' }
  const { sent } = await open({
    [`GET ${API}/templates`]: () => [stored],
    [`POST ${API}/templates`]: { ok: true },
  })
  await tab('Firmas y plantillas').click()
  await button('Editar plantilla').click()
  await field('Texto de la plantilla').fill('Va tu factura.')
  stored.subject = 'Factura de junio'
  await button('Actualizar plantilla').click()
  await expect.poll(() => sent('/templates')).toEqual([{ ...stored, body: 'Va tu factura.' }])
})

test("restoring the edit of a template keeps a colleague's later change to another field", async () => {
  const stored = { id: 't1', name: 'Factura', subject: 'Tu factura', body: 'Va la factura.', scope: 'org' }
  async function editTemplate() {
    const screen = await open({ [`GET ${API}/templates`]: () => [stored] })
    await tab('Firmas y plantillas').click()
    await button('Editar plantilla').click()
    return screen
  }
  const first = await editTemplate()
  await field('Texto de la plantilla').fill('Va tu factura.')
  sessionEndStore.set({ kind: 'session', setupRequired: false })
  await first.unmount()
  sessionEndStore.set(null)

  stored.subject = 'Factura de junio'
  await editTemplate()
  restoreOrDiscardForms('restore')
  await expect.element(field('Texto de la plantilla')).toHaveValue('Va tu factura.')
  await expect.element(field('Asunto sugerido')).toHaveValue('Factura de junio')
})

test('a signature that was not saved when the session ended can be restored', async () => {
  const first = await open()
  await tab('Firmas y plantillas').click()
  await expect.element(field('Texto de la firma')).toHaveValue('Ana Paz')
  await field('Texto de la firma').fill('Ana Paz, ventas')
  sessionEndStore.set({ kind: 'session', setupRequired: false })
  await first.unmount()
  sessionEndStore.set(null)

  await open()
  await tab('Firmas y plantillas').click()
  await expect.element(field('Texto de la firma')).toHaveValue('Ana Paz')
  restoreOrDiscardForms('restore')
  await expect.element(field('Texto de la firma')).toHaveValue('Ana Paz, ventas')
})

test('a mail that was not saved when the session ended can be resumed, unless it was empty', async () => {
  async function loseSession(screen: Awaited<ReturnType<typeof open>>) {
    sessionEndStore.set({ kind: 'session', setupRequired: false })
    await screen.unmount()
    sessionEndStore.set(null)
  }
  const signature = { [`GET ${API}/signature`]: { text: 'Ana Paz', autoAppend: true } }
  const blank = await open(signature, { at: '/correo?nuevo=1' })
  await expect.element(field('Mensaje')).toHaveValue('\n\nAna Paz')
  await loseSession(blank)
  const written = await open(signature, { at: '/correo?nuevo=1' })
  await field('Mensaje').fill('Va el pedido.')
  expect(button('Seguir escribiéndolo').query()).toBeNull()
  await loseSession(written)

  await open(signature, { at: '/correo?nuevo=1' })
  await expect.element(field('Mensaje')).toHaveValue('\n\nAna Paz')
  await button('Seguir escribiéndolo').click()
  await expect.element(field('Mensaje')).toHaveValue('Va el pedido.')
  expect(button('Seguir escribiéndolo').query()).toBeNull()
})
