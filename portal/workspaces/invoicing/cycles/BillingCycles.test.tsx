import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import type { BillingCycle } from '#core/api/invoicing/batchRecords.ts'
import { errorResponse } from '#tests/support/fakeServer.ts'
import { SETUP } from '../samples.fixture.ts'
import {
  clickInDialog,
  expectVisibleText,
  findButton,
  findLabeledField,
  type Responses,
  renderInvoicingScreen,
} from '../screen.fixture.tsx'
import { BillingCycles } from './BillingCycles.tsx'

const COUNTS = { ready: 1312, issued: 0, checking: 0, pending: 0, exceptions: 2, rejected: 0, queued: 0 }
const CYCLE: BillingCycle = {
  id: 'c',
  name: 'Junio',
  issuer: 'Cruz del Sur',
  state: 'ready',
  dualControl: false,
  total: 1314,
  version: 4,
  from: '2026-06-01',
  to: '2026-06-30',
  mode: 'production',
  canRevise: true,
  counts: COUNTS,
  totals: [{ cents: 900, currency: 'USD' }],
  issues: [],
  examples: [],
  examplesPage: 1,
  examplePages: 1,
}

beforeEach(() => page.viewport(1300, 1000))

async function open(responses: Responses, setup = SETUP) {
  const all = { 'GET /cycles': [CYCLE], 'GET /cycles/c': CYCLE, ...responses }
  const screen = await renderInvoicingScreen(<BillingCycles setup={setup} onInvoice={() => {}} />, all)
  await findButton(/^Junio/).click()
  await expectVisibleText('En proceso')
  return screen
}

test('approving sends the version that the confirmation dialog has shown, even if a newer one was fetched', async () => {
  let current = CYCLE
  const { posted, cache } = await open({
    'GET /cycles/c': () => current,
    'POST /cycles/c/approve': errorResponse(409, 'El ciclo cambió.'),
  })
  await findButton('Autorizar 1.312 comprobantes').click()
  await expectVisibleText(
    'Vamos a emitir 1.312 comprobantes de Cruz del Sur en producción. Los 2 que necesitan atención quedan separados. Volvemos a comprobar cada documento antes de emitir.',
  )
  current = { ...CYCLE, version: 5, counts: { ...COUNTS, ready: 1400 } }
  await cache.invalidateQueries()
  await expectVisibleText('Autorizar 1.400 comprobantes')
  await expectVisibleText(/^Total revisado · USD\s9,00$/)
  await clickInDialog('Autorizar emisión')
  await expectVisibleText('El ciclo cambió.')
  expect(posted()).toEqual([{ version: 4, confirmed: true }])
})

test('if an approval was done despite a lost response, the page shows the approved cycle and no error', async () => {
  let current = CYCLE
  await open({
    'GET /cycles/c': () => current,
    'POST /cycles/c/approve': errorResponse(500, 'Error interno.'),
  })
  await findButton(/^Autorizar 1/).click()
  current = { ...CYCLE, state: 'approved' }
  await clickInDialog('Autorizar emisión')
  await expect.element(findButton(/^Autorizar 1/)).not.toBeInTheDocument()
  expect(page.getByRole('alert').elements()).toEqual([])
})

test('a retry after a lost response creates no second cycle, and only the name is cleared after success', async () => {
  const responses = [errorResponse(500), () => CYCLE]
  const { posted } = await open({ 'POST /cycles': () => responses.shift()?.() })
  await findLabeledField('Nombre').fill('Junio')
  await findLabeledField('Fecha desde').fill('01/06/2026')
  await findLabeledField('Fecha hasta').fill('30/06/2026')
  await page.getByText(/^Exigir doble control/).click()
  await findButton('Preparar ciclo').click()
  await expectVisibleText(/Aun así, puede/)
  await findButton('Preparar ciclo').click()
  await expect.element(findLabeledField('Nombre')).toHaveValue('')
  await expect.element(findLabeledField('Fecha hasta')).toHaveValue('30/06/2026')
  const [first, retry] = posted()
  const terms = { issuerId: 'real', from: '2026-06-01', to: '2026-06-30', requireDualControl: true }
  expect(first).toMatchObject({ name: 'Junio', ...terms })
  expect(retry).toEqual(first)
})

test('the check compares with the previous cycle, and the closing report separates rejected from pending', async () => {
  const compared = { currency: 'ARS', currentCents: 200, previousCents: 100, deltaPct: 100 }
  const sums = { currency: 'ARS', issuedCents: 400, rejectedCents: 300, pendingCents: 200, unqueuedCents: 100 }
  await open({
    'GET /cycles/c/trial': { previousPeriod: {}, totalsByCurrency: [compared], anomalies: [] },
    'GET /cycles/c/closure': { balanced: true, counts: {}, byCurrency: [sums] },
  })
  await findButton(/^Control previo/).click()
  await expectVisibleText(/^\$\s2,00 vs \$\s1,00 \(\+100%\)$/)
  await findButton('Acta de cierre').click()
  await expectVisibleText(/^Rechazado: \$\s3,00$/)
})

test('if the check or the closing report fails, its error is shown', async () => {
  await open({
    'GET /cycles/c/trial': errorResponse(500, 'Sin control.'),
    'GET /cycles/c/closure': errorResponse(500, 'Sin acta.'),
  })
  for (const name of [/^Control previo/, 'Acta de cierre']) await findButton(name).click()
  for (const text of ['Sin control.', 'Sin acta.']) await expectVisibleText(text)
})

test.each([
  ['nothing is ready', { counts: { ...COUNTS, ready: 0, exceptions: 0 } }, {}, ['Revisar cambios', 'Descartar ciclo']],
  ['a voucher is queued', { state: 'approved', counts: { ...COUNTS, queued: 1 } }, {}, ['Exportar excepciones (CSV)']],
  ['the user has read access', {}, { canEdit: false, canEmit: false, canExport: false }, []],
])('the available actions when %s', async (_, fields, rights, steps) => {
  await open({ 'GET /cycles/c': { ...CYCLE, ...fields } }, { ...SETUP, ...rights })
  const enabledButtons = page.getByRole('button', { name: /^(Autorizar|Revisar|Descartar)/, disabled: false })
  expect(
    enabledButtons
      .or(page.getByRole('link', { name: /^Exportar/ }))
      .elements()
      .map(({ textContent }) => textContent),
  ).toEqual(steps)
})
