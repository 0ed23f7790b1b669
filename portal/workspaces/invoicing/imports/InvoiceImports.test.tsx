/*
 * Runs the import screen in a browser against canned responses, keyed by method and path, and
 * checks what the user sees and what is posted. The tests follow three flows: opening a batch by
 * URL and rereading it, preparing a batch with the form, and approving one. `open` supplies
 * default responses, which each test extends or overrides.
 */
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import type { ImportBatch } from '#core/api/invoicing/batchRecords.ts'
import { SETUP } from '../samples.fixture.ts'
import {
  chooseOption,
  clickInDialog,
  expectVisibleText,
  findButton,
  findLabeledField,
  type Responses,
  renderInvoicingScreen,
} from '../screen.fixture.tsx'
import { InvoiceImports } from './InvoiceImports.tsx'

const UNREAD = { customer: 'Ana', reference: '', currency: '', totalCents: 98_700 }
/**
 * The row has position 7 although it is the first in `rows`, so a request built from its index
 * would miss the `/rows/7` response.
 */
const BATCH: ImportBatch = {
  id: 'old',
  name: 'Marzo',
  issuer: 'Cruz del Sur',
  state: 'preview',
  total: 2,
  version: 2,
  files: ['a.csv'],
  ready: 1,
  prepared: 0,
  issues: 1,
  duplicates: 0,
  totals: [],
  pages: 1,
  rows: [{ ...UNREAD, position: 7, newCustomer: true, date: '', state: 'issue' }],
}

beforeEach(() => page.viewport(1300, 1000))

/**
 * `/import-options` echoes the requested page, so page 2 gives `f2` and "Listado 2" but no longer
 * contains `f1`. `responses` is spread last so that a test can replace a default.
 */
const open = (responses: Responses, at?: string) =>
  renderInvoicingScreen(
    <InvoiceImports setup={SETUP} onInvoice={() => {}} />,
    {
      'GET /imports': { items: [], pages: 1 },
      'GET /imports/old': BATCH,
      'GET /import-options': ({ query }) => ({
        files: [{ id: `f${query.get('page')}`, name: `Listado ${query.get('page')}` }],
        readers: [{ id: 'r', name: 'Abonos' }],
        hasMore: true,
      }),
      ...responses,
    },
    at,
  )

test('the URL opens a batch that is not in the list, and a row without a currency shows no amount', async () => {
  const item = { description: 'Resma', quantity: '2', vatBp: 1050, discountBp: 0, priceCents: 98_700 }
  const { posted } = await open(
    {
      'GET /imports/old/rows/7': { ...UNREAD, type: 1, items: [item], taxes: [], error: 'Falta la moneda.' },
      'POST /imports/old/refresh': { id: 'new' },
      'GET /imports/new': { ...BATCH, id: 'new', name: 'Marzo, releído' },
    },
    '/?import=old',
  )
  // This batch has no `coverage`. The approval test below adds it and can then click the same
  // button.
  await expect.element(findButton('Cargar clientes y borradores')).toBeDisabled()
  await findButton('Ana').click()
  for (const text of ['Falta la moneda.', 'Cantidad: 2 · IVA 10.5%', 'Total de la fuente: Por revisar'])
    await expectVisibleText(text)
  // 98700 cents would contain the digits 987 in any usual format, so this catches an amount shown
  // anywhere on the page.
  expect(document.body.textContent).not.toContain('987')

  await findButton('Revisar archivo nuevamente').click()
  await expectVisibleText('Marzo, releído')
  // The open row belonged to the batch `old`, so its card must be gone once `new` is shown.
  expect(findButton('Cerrar detalle').elements()).toEqual([])
  expect(posted()).toEqual([{ version: 2 }])
})

test('the chosen file stays selected on another page of files, and the voucher type follows the issuer', async () => {
  const { posted } = await open({ 'POST /imports': { id: 'old' } })
  await findLabeledField('Nombre del lote').fill('Marzo')
  await chooseOption('Emisor', 'Pruebas')
  await chooseOption('Archivo', 'Listado 1')
  await chooseOption('Formato de lectura', 'Abonos')
  await findButton('Más archivos').click()
  await page.getByRole('combobox', { name: 'Archivo' }).click()
  await expect.element(page.getByRole('option', { name: 'Listado 2' })).toBeVisible()
  // The file comes from page 1, so it must remain an option, and selected, after page 2 has
  // loaded.
  await page.getByRole('option', { name: 'Listado 1', selected: true }).click()
  await findButton('Preparar vista previa').click()
  await expectVisibleText('Listos para cargar')
  // The second click of a double click, after a fast response.
  await expect.element(findButton('Preparar vista previa')).toBeEnabled()
  // `detail` is the click count, so 2 marks the second click of a double click. The button is
  // enabled again by now and cannot block it, so the click itself must be cancelled, or a second
  // batch would be posted.
  const second = new MouseEvent('click', { bubbles: true, cancelable: true, detail: 2 })
  findButton('Preparar vista previa').element().dispatchEvent(second)
  expect(second.defaultPrevented).toBe(true)
  expect(posted()).toEqual([{ name: 'Marzo', issuerId: 'test', type: 11, script: 'r', files: ['f1'] }])
})

test('when the clicked button disappears after loading a batch, the focus stays in the batch', async () => {
  const batch = { ...BATCH, coverage: { units: 2, included: 2, discarded: 0, exclusions: [] } }
  // Changes the same object that answers the GET, so a fetch after the approval reports
  // `approved`.
  const approve = () => Object.assign(batch, { state: 'approved' })
  await open({ 'GET /imports/old': batch, 'POST /imports/old/approve': approve }, '/?import=old')
  await findButton('Cargar clientes y borradores').click()
  await clickInDialog('Confirmar carga')
  await expect.element(findButton('Cargar clientes y borradores')).not.toBeInTheDocument()
  // A browser drops the focus to the body when the focused element is removed.
  await expect.poll(() => document.activeElement).not.toBe(document.body)
})
