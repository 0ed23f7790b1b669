import { expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { toolStep } from '../messages.fixture.ts'
import { ToolResultView } from '../results/ToolResultView.tsx'
import { InvoiceDesignApproval } from './InvoiceDesignApproval.tsx'
import { MailDraftCard } from './MailDraftCard.tsx'

const RESULT = { abrir: '/correo?borrador=m', to: 'ana@sur.test', subject: 'Saldo', body: 'Hola', version: 1 }
// The invisible first character would reverse the address.
const DRAFT = { id: 'm', to: ['\u202ebeto@sur.test'], subject: 'Saldo', body: 'Hola', version: 2, state: 'draft' }
const send = page.getByRole('button', { name: 'Enviar correo' })
const expectVisible = (text: RegExp) => expect.element(page.getByText(text)).toBeVisible()

async function showMail(read: () => unknown, act?: () => unknown) {
  const requests = fakeServer({
    'GET /api/outgoing-mail/drafts/m': read,
    'POST /api/outgoing-mail/drafts/m': act ?? {},
  })
  await renderScreen(<MailDraftCard r={RESULT} l="es" navigate={() => {}} />)
  return requests
}

test.each([
  [{ state: 'sent' }, /^Enviado$/],
  [{ state: 'review', error: 'Sin confirmar.' }, /Sin confirmar/],
])('a mail that is no longer a draft is not offered again (%#)', async (changes, words) => {
  await showMail(() => ({ ...DRAFT, ...changes }))
  await expectVisible(words)
  expect(send.elements()).toEqual([])
})

test('a mail is sent once as it was last saved, also if the response is lost', async () => {
  let state = 'draft'
  const requests = await showMail(
    () => ({ ...DRAFT, state }),
    () => {
      state = 'sent'
      return errorResponse(500, 'Se cortó.')()
    },
  )
  await expect.element(page.getByRole('status')).toHaveTextContent('Para: beto@sur.test')
  await send.click()
  await expectVisible(/^Enviado$/)
  await expect.element(page.getByText('Enviado')).toHaveFocus()
  expect([send.elements(), page.getByRole('alert').elements()]).toEqual([[], []])
  expect(requests.flatMap(({ body }) => body ?? [])).toEqual([{ action: 'send', version: 2, confirmed: true }])
})

test('a mail that has changed since the user read it is not sent by the first click', async () => {
  let version = 2
  const requests = fakeServer({
    'GET /api/outgoing-mail/drafts/m': () => ({ ...DRAFT, version }),
    'POST /api/outgoing-mail/drafts/m': {},
  })
  const { cache } = await renderScreen(<MailDraftCard r={RESULT} l="es" navigate={() => {}} />)
  await expect.element(page.getByRole('status')).toHaveTextContent('Para: beto@sur.test')
  version = 3
  await cache.refetchQueries()
  await send.click()
  await expectVisible(/Esto cambió/)
  expect(requests.filter(({ body }) => body)).toEqual([])
  await expect.element(send).toBeEnabled()
  // Click without a mouse, whose clicks are ignored while the message has just moved the button.
  const button = send.element() as HTMLElement
  button.click()
  await expect.poll(() => requests.findLast(({ body }) => body)?.body).toMatchObject({ version: 3 })
})

test('empty lines in a mail put no text out of sight', async () => {
  const gap = '\u00a0'.repeat(999)
  const body = `Deudores${'\n\u2800'.repeat(99)}\nHola${gap}Saludos`
  await showMail(() => ({ ...DRAFT, subject: `Saldos${gap}Consulta`, body }))
  await expectVisible(/Deudores/)
  expect(page.getByText(/^Saldos/).element().textContent).toBe('Saldos\n\nConsulta')
  expect(page.getByText(/Deudores/).element().textContent).toBe('Deudores\n\nHola\n\nSaludos')
})

const pressEnterOnSend = () => {
  ;(send.element() as HTMLElement).focus()
  return userEvent.keyboard('{Enter}')
}
test.each([
  ['text', 'click', { body: 'Hola\n'.repeat(200) }, () => send.click()],
  ['text', 'Enter', { body: 'Hola\n'.repeat(200) }, pressEnterOnSend],
  ['subject', 'click', { subject: `Saldo${' hola'.repeat(5000)}` }, () => send.click()],
])(
  'if the beginning of a long %s is out of sight, the first %s on "Enviar correo" only shows it',
  async (_, __, long, press) => {
    document.body.style.paddingTop = '200vh'
    onTestFinished(() => document.body.removeAttribute('style'))
    const requests = await showMail(() => ({ ...DRAFT, ...long }))
    const posts = () => requests.filter(({ body }) => body).length
    await expect.element(page.getByRole('status')).toHaveTextContent('Para: beto@sur.test')
    async function pressAtEnd() {
      scrollTo(0, document.documentElement.scrollHeight)
      // A click on a button that has just moved is ignored.
      await new Promise((resolve) => setTimeout(resolve, 1200))
      await press()
    }
    await pressAtEnd()
    await expect.poll(() => document.activeElement?.textContent).toMatch(/^Saldo/)
    expect(document.activeElement?.getBoundingClientRect().top).toBeGreaterThanOrEqual(0)
    expect(posts()).toBe(0)
    await pressAtEnd()
    await expect.poll(posts).toBe(1)
  },
)

test('a sent mail is not offered again, even if its stored draft cannot be read', async () => {
  await showMail(errorResponse(500), () => ({ state: 'sent' }))
  await send.click()
  await expectVisible(/^Enviado$/)
  await expect.element(send).not.toBeInTheDocument()
})

const LISTS = { issuers: [], types: [], vat: [], products: [], customers: [] }
const setup = (design: object, canApproveDesign = true) => ({
  ...LISTS,
  designs: [{ id: 'f', revision: 2, ...design }],
  canApproveDesign,
})

test.each([
  [setup({ revision: 3, approved: true }), /El formato cambió/, []],
  [setup({ approved: true }), /Formato confirmado/, []],
  [setup({}, false), /Necesitás permiso/, []],
  [setup({ id: 'otro' }), /ya no está disponible/, []],
  [errorResponse(403, 'Sin acceso.'), /Sin acceso/, ['Volver a intentar']],
])('if a format cannot be approved, the card shows why (%#)', async (answer, words, buttons) => {
  fakeServer({ 'GET /api/invoicing/setup': answer })
  await renderScreen(<InvoiceDesignApproval id="f" revision={2} l="es" />)
  await expectVisible(words)
  expect([...document.querySelectorAll('button')].map(({ textContent }) => textContent)).toEqual(buttons)
})

test('a rejected approval can be retried', async () => {
  const responses = [errorResponse(409, 'Se cortó.')(), {}]
  const requests = fakeServer({
    'GET /api/invoicing/setup': setup({}),
    'POST /api/invoicing/designs/f/approve': () => responses.shift(),
  })
  await renderScreen(<InvoiceDesignApproval id="f" revision={2} l="en" />)
  for (const outcome of [/Se cortó/, /Format confirmed/]) {
    await page.getByRole('button', { name: 'Use this format' }).click()
    await expectVisible(outcome)
  }
  await expect.element(page.getByText(/Format confirmed/)).toHaveFocus()
  expect(requests.findLast(({ body }) => body)?.body).toEqual({ revision: 2, confirmed: true })
})

test('a format that no preview above shows is shown before it can be approved', async () => {
  // Test only whether there is a preview. Rendering a PDF for the first time takes many seconds on a busy computer.
  fakeServer({ 'GET /api/invoicing/setup': setup({}), 'GET /api/invoicing/designs/f/preview': errorResponse(500) })
  const part = toolStep('enviar_diseno_factura', { soloAprobacion: true, aprobacionDiseno: { id: 'f', revision: 2 } })
  await renderScreen(<ToolResultView part={part} hide={false} cid="c" />)
  await expect.element(page.getByRole('button', { name: 'Usar este formato' })).toBeVisible()
  await expect.element(page.getByRole('region', { name: 'Vista previa de factura' })).toBeVisible()
})

test('a format whose preview has not been on the screen is not approved by the first click', async () => {
  const requests = fakeServer({
    'GET /api/invoicing/setup': setup({}),
    // The page never appears, like one that is out of sight.
    'GET /api/invoicing/designs/f/preview': () => new Promise(() => {}),
    'POST /api/invoicing/designs/f/approve': {},
  })
  await renderScreen(<InvoiceDesignApproval id="f" revision={2} l="es" withPreview />)
  await expect.poll(() => document.querySelector('canvas')).not.toBeNull()
  const approve = page.getByRole('button', { name: 'Usar este formato' })
  await approve.click()
  expect(requests.filter(({ body }) => body)).toEqual([])
  await approve.click()
  await expectVisible(/Formato confirmado/)
})

test.each([
  ['Enviar correo', () => <MailDraftCard r={RESULT} l="es" navigate={() => {}} />],
  ['Usar este formato', () => <InvoiceDesignApproval id="f" revision={2} l="es" />],
])('"%s" ignores the click that takes the focus from a page of the assistant', async (name, render) => {
  const requests = fakeServer({
    'GET /api/outgoing-mail/drafts/m': DRAFT,
    'POST /api/outgoing-mail/drafts/m': {},
    'GET /api/invoicing/setup': setup({}),
    'POST /api/invoicing/designs/f/approve': {},
  })
  const posts = () => requests.filter(({ body }) => body).length
  const frame = document.body.appendChild(document.createElement('iframe'))
  onTestFinished(() => frame.remove())
  await renderScreen(render())
  const button = page.getByRole('button', { name })
  await expect.element(button).toBeEnabled()
  frame.focus()
  await button.click()
  expect(posts()).toBe(0)
  await button.click()
  await expect.poll(posts).toBe(1)
})

test('while another version of a format is shown, it cannot be approved', async () => {
  const version = { creado: '2026-06-11T01:30:00Z', descarga: '-', formato: 'pdf' }
  const versiones = ['a', 'b'].map((id) => ({ ...version, id }))
  fakeServer({
    'GET /api/invoicing/setup': setup({}),
    'GET /api/drive': {},
    'GET /api/exports/b/versions': { versiones },
  })
  const result = { ...version, id: 'b', prepared: true, aprobacionDiseno: { id: 'f', revision: 2 } }
  await renderScreen(<ToolResultView part={toolStep('preparar_diseno_factura', result)} hide={false} cid="c" />)
  const approve = page.getByRole('button', { name: 'Usar este formato' })
  await expect.element(approve).toBeVisible()
  await page.getByLabelText('Versión').click()
  await page.getByRole('option', { name: /^v1/ }).click()
  await expect.element(approve).not.toBeInTheDocument()
})
