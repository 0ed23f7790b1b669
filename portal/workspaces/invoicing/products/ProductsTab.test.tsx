import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { InvoicingProduct } from '#core/api/invoicing/setupRecords.ts'
import { errorResponse } from '#tests/support/fakeServer.ts'
import { SETUP } from '../samples.fixture.ts'
import {
  chooseOption,
  clickInDialog,
  expectVisibleText,
  findButton,
  findLabeledField,
  type Responses,
  renderInvoicingTab,
} from '../screen.fixture.tsx'
import { ProductList } from './ProductList.tsx'
import { ProductsTab } from './ProductsTab.tsx'

const REAM = {
  id: '1',
  name: 'Resma',
  kind: 'product',
  unitPriceCents: 1250,
  taxType: 'taxed',
  vatBp: 1050,
  active: true,
} as const
const products: InvoicingProduct[] = [
  REAM,
  { ...REAM, id: '2', name: 'Flete', kind: 'service', sku: 'FL-9', vatBp: null },
  { ...REAM, id: '3', name: 'Cinta', active: false },
]
const open = (responses: Responses = {}) =>
  renderInvoicingTab((runner) => <ProductsTab {...runner} setup={{ ...SETUP, products }} />, {
    'GET /setup': { ...SETUP, products },
    ...responses,
  })
const name = page.getByRole('textbox', { name: 'Nombre', exact: true })

test.each([
  ['Productos', '', /^Resma.*IVA 10,5%/],
  ['Desactivados', '', /^Cinta/],
  ['Todos', ' fl-9 ', /^Flete.*IVA sin informar/],
])('the filter %s with the search "%s" shows one row', async (filter, search, row) => {
  await open()
  await findButton(filter).click()
  await page.getByRole('searchbox').fill(search)
  await expectVisibleText('Productos y servicios (1)')
  await expect.element(page.getByRole('listitem')).toMatchTextContent(row)
})

test('in a catalogue of thousands, the keyboard reaches the products that are not rendered at first', async () => {
  const reams = Array.from({ length: 1001 }, (_, at) => ({ ...REAM, id: `${at}`, name: `Resma ${at + 1}.` }))
  await renderInvoicingTab(() => <ProductList products={reams} onChoose={() => {}} />, {})
  await expect.element(findButton(/^Resma 101\./)).not.toBeInTheDocument()
  ;(findButton(/^Resma 1\./).element() as HTMLElement).focus()
  await userEvent.keyboard('{End}')
  await expect.element(findButton(/^Resma 101\./)).toBeInTheDocument()
  await userEvent.keyboard('{ArrowDown}')
  await expect.element(findButton(/^Resma 101\./)).toHaveFocus()
})

test('an invalid price is not sent, and a failed save keeps the form', async () => {
  const { posted } = await open({ 'POST /products': errorResponse(500, 'Se cortó.') })
  await name.fill('Caja')
  for (const price of ['12,345', ' 12.000 ']) {
    await findLabeledField('Precio sin IVA').fill(price)
    await findButton('Guardar producto').click()
  }
  await expectVisibleText(/Se cortó\. Aun así, puede/)
  await expect.element(name).toHaveValue('Caja')
  expect(posted()).toEqual([{ name: 'Caja', kind: 'product', taxType: 'taxed', unitPriceCents: 1_200_000 }])
})

test('changing the currency clears the price, and after saving the form is ready for a new product', async () => {
  const { posted } = await open({ 'POST /products': {} })
  ;(findButton(/^Flete/).element() as HTMLElement).focus()
  await userEvent.keyboard('{ArrowUp}{Enter}')
  await expectVisibleText('Editar producto')
  await expect.element(findButton(/^Resma/)).toHaveFocus()
  await chooseOption('Moneda del precio', 'Dólares estadounidenses')
  await chooseOption('IVA', 'Exento')
  await findButton('Guardar producto').click()
  await expectVisibleText('Nuevo producto o servicio')
  expect(posted()).toEqual([{ ...REAM, currency: 'USD', unitPriceCents: null, taxType: 'exempt', vatBp: 0 }])
})

test("opening another product needs confirmation if there are changes, and saving keeps a colleague's changes", async () => {
  const newestReam = { ...REAM, unitPriceCents: 9900, active: false }
  const { posted } = await open({ 'GET /setup': { ...SETUP, products: [newestReam] }, 'POST /products': {} })
  await findButton(/^Resma/).click()
  await name.fill('Resma A4')
  await findButton(/^Flete/).click()
  await clickInDialog('Cancelar')
  await findButton('Guardar producto').click()
  await expect.poll(posted).toEqual([{ ...newestReam, name: 'Resma A4' }])
})

test('the form is disabled while a new product is being saved, and then focused for the next one', async () => {
  let answerSave = () => {}
  await open({ 'POST /products': () => new Promise<void>((done) => (answerSave = done)) })
  await name.fill('Caja')
  await userEvent.keyboard('{Enter}')
  await expect.element(name).toBeDisabled()
  answerSave()
  await expect.element(name).toHaveFocus()
  await expect.element(name).toHaveValue('')
})

test.each([
  [
    'price',
    { currency: 'USD', unitPriceCents: 900 },
    () => findLabeledField('Precio sin IVA').fill('5000'),
    { currency: 'ARS', unitPriceCents: 500_000 },
  ],
  ['VAT rate', { taxType: 'exempt', vatBp: 0 }, () => chooseOption('IVA', '21 %'), { taxType: 'taxed', vatBp: 2100 }],
])('a new %s is saved as displayed, even if a colleague has changed its currency or kind', async (...row) => {
  const [, colleaguesChange, edit, expected] = row
  const { posted } = await open({
    'GET /setup': { ...SETUP, products: [{ ...REAM, sku: 'R-1', ...colleaguesChange }] },
    'POST /products': {},
  })
  await findButton(/^Resma/).click()
  await edit()
  await findButton('Guardar producto').click()
  await expect.poll(posted).toEqual([{ ...REAM, sku: 'R-1', ...expected }])
})
