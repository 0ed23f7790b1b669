import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { errorResponse, type RecordedRequest } from '#tests/support/fakeServer.ts'
import { expectVisibleText, findButton, renderInvoicingScreen } from '../screen.fixture.tsx'
import { ArcaVoucherList } from './ArcaVoucherList.tsx'

const VOUCHER = { empresa: 'sur', fecha: '2026-06-15T03:00:00Z', moneda: 'ARS', cae: null }
const SOLD = { ...VOUCHER, tipo: 1, contraparte: 'Alba', documento: '30-7', totalCentavos: -123_456 }
const FIRST_PAGE = Array.from({ length: 30 }, (_, index) => ({ ...SOLD, comprobante: `1-${40 - index}` }))
const BARE = { ...VOUCHER, tipo: 99, comprobante: '1-8', contraparte: null, documento: null, totalCentavos: null }

const open = () =>
  renderInvoicingScreen(<ArcaVoucherList />, {
    'GET /arca/vouchers': ({ query }: RecordedRequest) => {
      if (query.get('q')) return errorResponse(500, 'ARCA no respondió.')()
      // The second page repeats the last row of the first page, as happens if a new voucher arrives between the two
      // requests.
      return { filas: query.get('page') === '1' ? FIRST_PAGE : [FIRST_PAGE.at(-1), BARE], total: 31, pagina: 1 }
    },
  })

test('a row that is on two pages is shown once, and missing data stays empty, also in the CSV file', async () => {
  const files = vi.spyOn(URL, 'createObjectURL')
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  onTestFinished(() => {
    files.mockRestore()
    click.mockRestore()
  })
  await open()
  await page.getByRole('tab', { name: 'Recibidos' }).click()
  await page.getByText('Factura A 1-11', { exact: true }).click()
  await page.getByRole('dialog').getByText('No informado').click()
  await userEvent.keyboard('{Escape}')
  await expect.element(page.getByRole('row', { name: /Comprobante 1-8 .*Sin nombre.* — Sin importe$/ })).toBeVisible()
  expect(page.getByRole('row', { name: /Factura A 1-11 / }).elements()).toHaveLength(1)

  await findButton('Exportar CSV').click()
  const text = () => (files.mock.lastCall?.[0] as Blob | undefined)?.text()
  await expect
    .poll(text)
    .toMatch(/;"Proveedor";.*\r\n"15\/06\/2026";"Factura A 1-40";"Alba";"30-7";"ARS";"-1234,56";""\r\n/)
  expect((await text())?.split('\r\n').slice(31)).toEqual(['"15/06/2026";"Comprobante 1-8";"";"";"ARS";"";""'])
})

test('a failed search shows its error, not that nothing was found', async () => {
  await open()
  await page.getByRole('searchbox').fill('alba')
  await expectVisibleText('ARCA no respondió.')
  expect(page.getByText(/No encontramos|Todavía no trajimos/).query()).toBeNull()
})
