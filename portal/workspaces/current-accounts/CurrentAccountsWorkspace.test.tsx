import { QueryClient } from '@tanstack/react-query'
import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { AccountMovement, CurrentAccountRow, OpenDocument } from '#core/api/currentAccountRecords.ts'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { formatMoney } from '#locale/formatNumbers.ts'
import { chooseCompany } from '#tests/support/chooseCompany.ts'
import { errorResponse, fakeServer, type RecordedRequest } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { LATE, sampleAccount, sampleAccountsData, sampleStatement, UNDATED } from './accounts.fixture.ts'
import { CurrentAccountsWorkspace } from './CurrentAccountsWorkspace.tsx'

const LIST = 'GET /api/current-accounts/workspace'
const STATEMENT = 'GET /api/current-accounts/statement'
const COLLECT = 'POST /api/invoicing/invoices/a%2F1/payments'
const PAY = 'POST /api/purchases/pagos'

const COLLECTION: AccountMovement = {
  id: 'm',
  fecha: '2026-06-15',
  comprobante: 'Cobro de Factura A 00003-00003730',
  detalle: 'Cheque',
  dias_atraso: null,
  debe: 0,
  haber: 1_099_285,
  saldo_acumulado: 16_596_347.9,
}

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const amount = page.getByLabelText('Importe (ARS)')
const chosen = page.getByRole('combobox', { name: 'Comprobante' })
const alert = page.getByRole('alert')

beforeEach(() => page.viewport(1280, 1000))

/** Renders one account with its payment form open. The result returns the bodies of all POST requests so far. */
async function openForm(
  row: CurrentAccountRow,
  documents: () => OpenDocument[],
  responses: Parameters<typeof fakeServer>[0],
  cache?: QueryClient,
) {
  const ofCurrency = ({ query }: RecordedRequest) =>
    sampleStatement(query.get('moneda') === row.moneda ? documents() : [])
  const requests = fakeServer({ [LIST]: sampleAccountsData([row]), [STATEMENT]: ofCurrency, ...responses })
  await renderScreen(
    <>
      <CurrentAccountsWorkspace />
      <ConfirmDialogHost />
    </>,
    { cache },
  )
  await button('Ver detalle de Alba').click()
  await button(/^Registrar/).click()
  return () => requests.filter(({ method }) => method === 'POST').map(({ body }) => body)
}

test('customer figures are never shown with supplier labels, neither while the suppliers load nor if they fail', async () => {
  const d = sampleAccountsData([sampleAccount('Alba')])
  const suppliers = Promise.withResolvers<void>()
  const requests = fakeServer({
    [LIST]: ({ query }) =>
      query.get('tipo') === 'clientes' ? d : suppliers.promise.then(errorResponse(400, 'Sin compras.')),
  })
  await renderScreen(<CurrentAccountsWorkspace d={d} />)
  await expect
    .element(document.body)
    .toMatchTextContent(
      /Total a cobrar\$\s1\.700,00.*Vencido\$\s1\.500,00.*Por vencer\$\s200,00.*acumulado\$\s3\.300,00/,
    )
  await expect
    .element(page.getByRole('row', { name: /^Alba/ }))
    .toMatchTextContent(/\$\s5\.000,00\$\s3\.300,00\$\s1\.700,00\$\s1\.500,00/)
  await button(/^31 a 60 días \$\s1\.499,00$/).click()
  await button('Vencido').click()
  await button('USD').click()
  await expect.poll(() => requests.at(-1)?.query.get('moneda')).toBe('USD')
  await page.getByRole('tab', { name: 'Proveedores (A pagar)' }).click()
  await expect
    .poll(() => `${requests.at(-1)?.query}`)
    .toBe('tipo=proveedores&estado=todos&tramo=todos&orden=vencido&dir=desc&pagina=1')
  await expect.element(page.getByText('Total a cobrar')).toBeVisible()
  await expect.element(button('CSV')).toBeDisabled()

  suppliers.resolve()
  await expect.element(alert).toMatchTextContent('Sin compras.')
  expect(page.getByText(/Total a|Alba/).query()).toBeNull()
})

test('a collection is validated and sent once, and then the list refetches and the form selects the next open invoice', async () => {
  let open = [LATE, UNDATED]
  const posted = await openForm(sampleAccount('Alba'), () => open, {
    [LIST]({ query }) {
      const pagina = Number(query.get('pagina'))
      const row = pagina > 1 ? sampleAccount('Brisa') : sampleAccount('Alba', { saldo: open.length > 1 ? 1700 : 200 })
      return sampleAccountsData([row], { pagina, total_paginas: 2, total_filas: 2 })
    },
    [COLLECT]() {
      open = [UNDATED]
      return { id: 'cob-1' }
    },
  })
  await expect.element(button('Ver detalle de Brisa')).toBeInTheDocument()
  await amount.fill('0')
  await button('Confirmar').click()
  await expect.element(alert).toMatchTextContent('Ingresá un importe mayor a 0.')

  await page.getByRole('textbox', { name: 'Fecha' }).fill('')
  await amount.fill('1.500')
  await expect.element(page.getByRole('textbox', { name: 'Fecha' })).toHaveValue('20/11/2026')
  await page.getByRole('textbox', { name: 'Fecha' }).fill('19/11/2026')
  await page.getByRole('combobox', { name: 'Medio' }).click()
  await page.getByRole('option', { name: 'Cheque' }).click()
  await button('Confirmar').click()
  await expect.element(amount).not.toBeInTheDocument()
  expect(posted()).toEqual([
    { amountCents: 150_000, date: '2026-11-19', method: 'cheque', reference: 'COB-2026-11-19-150000' },
  ])
  await expect.element(page.getByRole('row', { name: /^Alba/ })).toMatchTextContent(/\$\s200,00/)
  await button('Registrar cobro').click()
  await expect.element(chosen).toMatchTextContent('0002')
  await expect.element(amount).toHaveValue('200,00')
  await button('Ver detalle de Alba').click()
  await expect.element(amount).not.toBeInTheDocument()
})

test('a typed payment is only discarded after confirmation, whether the user closes the account or changes the list', async () => {
  await openForm(sampleAccount('Alba'), () => [LATE], {})
  await amount.fill('77')
  const steps = [
    () => button('Ver detalle de Alba').click(),
    () => page.getByRole('tab', { name: 'Proveedores (A pagar)' }).click(),
    () => button('Saldados').click(),
    () => page.getByRole('searchbox').fill('Brisa'),
  ]
  for (const step of steps) {
    await step()
    await page.getByRole('dialog').getByRole('button', { name: 'Cancelar' }).click()
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
    await expect.element(amount).toHaveValue('77,00')
  }
  const search = page.getByRole('searchbox')
  await search.click()
  await userEvent.keyboard('B')
  await button('Descartar cambios').click()
  await expect.element(search).toHaveFocus()
  await userEvent.keyboard('risa')
  await expect.element(search).toHaveValue('Brisa')
  await button('Ver detalle de Alba').click()
  await expect.element(amount).not.toBeInTheDocument()
})

test('while one payment is being sent, a typed payment for another account is only discarded after confirmation', async () => {
  const rows = sampleAccountsData([sampleAccount('Alba'), sampleAccount('Brisa')])
  await openForm(sampleAccount('Alba'), () => [LATE], { [LIST]: rows, [COLLECT]: () => new Promise<never>(() => {}) })
  await button('Confirmar').click()
  await button('Ver detalle de Brisa').click()
  await button('Registrar cobro').click()
  await amount.fill('77')
  await button('Ver detalle de Alba').click()
  await expect.element(page.getByRole('dialog')).toBeVisible()
})

test('after a partial payment, the form suggests the remaining balance as soon as the statement is refetched', async () => {
  let open = [LATE]
  const refetch = Promise.withResolvers<void>()
  await openForm(sampleAccount('Alba'), () => open, {
    [STATEMENT]: async () => {
      if (open[0] !== LATE) await refetch.promise
      return sampleStatement(open)
    },
    [COLLECT]() {
      open = [{ ...LATE, saldo: 500 }]
      return { id: 'cob-1' }
    },
  })
  await amount.fill('1.000')
  await button('Confirmar').click()
  await expect.element(amount).not.toBeInTheDocument()
  await button('Registrar cobro').click()
  await expect.element(amount).toHaveValue('')
  refetch.resolve()
  await expect.element(amount).toHaveValue('500,00')
})

test('a payment that a colleague records while the form is open is reported before the rest is paid', async () => {
  let response = sampleStatement([LATE])
  const cache = new QueryClient()
  const posted = await openForm(sampleAccount('Alba'), () => [], { [STATEMENT]: () => response, [COLLECT]: {} }, cache)
  await expect.element(amount).toHaveValue('1.500,00')
  response = { ...sampleStatement([{ ...LATE, saldo: 750 }]), movimientos: [{ ...COLLECTION, haber: 750 }] }
  await cache.invalidateQueries()
  await expect.element(amount).toHaveValue('750,00')
  await button('Confirmar').click()
  await expect.element(alert).toMatchTextContent(/^No registramos nada/)
  expect(posted()).toEqual([])
  await button('Confirmar').click()
  await expect.poll(posted).toMatchObject([{ amountCents: 75_000 }])
})

test('after a payment on account the amount is empty, so that nobody sends it again by mistake', async () => {
  await openForm(sampleAccount('Alba', { tipo: 'proveedores' }), () => [LATE], { [PAY]: { pago: { id: 'p1' } } })
  await chosen.click()
  await page.getByRole('option', { name: /^A cuenta/ }).click()
  await amount.fill('77')
  await button('Confirmar').click()
  await expect.element(amount).not.toBeInTheDocument()
  await button('Registrar pago').click()
  await expect.element(chosen).toMatchTextContent('A cuenta')
  await expect.element(amount).toHaveValue('')
})

test('if no company is selected, a payment on account asks for one before it shows its fields', async () => {
  chooseCompany(null)
  await openForm(sampleAccount('Alba', { tipo: 'proveedores' }), () => [LATE], {})
  await expect.element(amount).toBeVisible()
  await chosen.click()
  await page.getByRole('option', { name: /^A cuenta/ }).click()
  await expect.element(page.getByText(/^Esto se hace en una sola empresa/)).toBeVisible()
  expect(amount.query()).toBeNull()
})

test('if another tab has switched the company, a payment on account needs confirmation, but only once', async () => {
  chooseCompany('Norte')
  const rejected = { [PAY]: errorResponse(409, 'Mes cerrado.') }
  const posted = await openForm(sampleAccount('Alba', { tipo: 'proveedores' }), () => [], rejected)
  await amount.fill('77')
  chooseCompany('Sur')
  await button('Confirmar').click()
  await expect.element(page.getByRole('dialog')).toMatchTextContent(/en Sur.*elegida era Norte/)
  await button('Cancelar').last().click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect([posted(), alert.query()]).toEqual([[], null])
  await button('Confirmar').click()
  await button('Registrar').click()
  await expect.element(alert).toMatchTextContent('Mes cerrado.')
  await button('Confirmar').click()
  await expect.poll(posted).toHaveLength(2)
})

test('a supplier payment is sent with the id of the order that it pays, and its dollars can be copied from the list', async () => {
  const row = sampleAccount('Alba', { tipo: 'proveedores', moneda: 'USD' })
  const posted = await openForm(row, () => [LATE, UNDATED], { [PAY]: { pago: {} } })
  await chosen.click()
  await page.getByRole('option', { name: /^0002/ }).click()
  const dollars = page.getByLabelText('Importe (USD)')
  await expect.element(dollars).toHaveValue('200,00')
  await dollars.fill(formatMoney(150, 'USD'))
  await button('Confirmar').click()
  await expect.poll(posted).toMatchObject([{ supplierId: 'Alba', orderId: 'a2', moneda: 'USD', montoCentavos: 15_000 }])
})

test('an amount that was typed before the order was selected is kept', async () => {
  await openForm(sampleAccount('Alba', { tipo: 'proveedores' }), () => [LATE, UNDATED], {})
  await amount.fill('77')
  await chosen.click()
  await page.getByRole('option', { name: /^0002/ }).click()
  await expect.element(chosen).toMatchTextContent('0002')
  await expect.element(amount).toHaveValue('77,00')
  // The balance of the order that was selected first.
  await amount.fill('1500')
  await userEvent.tab()
  await expect.element(amount).toHaveValue('1.500,00')
})

test.each([
  ['keeps the suggested amount if there are open orders', [LATE], 150_000],
  ['needs no selection if there are none', [], 1250],
])('a payment on account %s', async (_, open, montoCentavos) => {
  const posted = await openForm(sampleAccount('Alba', { tipo: 'proveedores' }), () => open, {
    [PAY]: errorResponse(409, 'Mes cerrado.'),
  })
  if (open.length) {
    await chosen.click()
    await userEvent.keyboard('{Escape}')
    await chosen.click()
    await page.getByRole('option', { name: /^A cuenta/ }).click()
  } else await amount.fill('12.50')
  await page.getByRole('combobox', { name: 'Medio' }).click()
  await page.getByRole('option', { name: 'Efectivo' }).click()
  await page.getByRole('textbox', { name: 'Referencia' }).fill('T-9')
  await button('Confirmar').click()
  await expect.element(page.getByRole('form').getByRole('alert')).toMatchTextContent('Mes cerrado.')
  expect(posted()).toEqual([
    { supplierId: 'Alba', fecha: '2026-11-20', moneda: 'ARS', medio: 'efectivo', montoCentavos, referencia: 'T-9' },
  ])
})

test.each([
  ['a 500 response', () => new Response('', { status: 500 }), 'Error 500'],
  ['an unreadable success response', () => new Response('<html>'), 'No recibimos'],
])('after %s, a second payment needs confirmation, even in a reopened row', async (_, response, said) => {
  const posted = await openForm(sampleAccount('Alba'), () => [LATE], { [COLLECT]: response })
  await button('Confirmar').click()
  await button('Ver detalle de Alba').click()
  await expect.element(alert).toMatchTextContent(new RegExp(`Alba: .*${said}.*Quizás el cobro ya quedó registrado`))
  await button('Ver detalle de Alba').click()
  await button('Registrar cobro').click()
  await button('Confirmar').click()
  await expect.element(page.getByText('Quizás ya esté hecho')).toBeVisible()
  expect(posted()).toHaveLength(1)
})

test('if a payment settles its invoice but the response is an error, the form closes and does not select the next invoice', async () => {
  let open = [LATE, UNDATED]
  await openForm(sampleAccount('Alba'), () => open, {
    [COLLECT]() {
      open = [UNDATED]
      return new Response('', { status: 500 })
    },
  })
  await button('Confirmar').click()
  await expect.element(amount).not.toBeInTheDocument()
  const panel = page.getByRole('region', { name: /Alba/ })
  await expect.element(panel.getByRole('alert')).toMatchTextContent('Quizás el cobro ya quedó registrado')
  await expect.element(panel).toHaveFocus()
})

test('if a payment submitted with the keyboard is rejected, focus stays in the form', async () => {
  await openForm(sampleAccount('Alba'), () => [LATE], { [COLLECT]: errorResponse(409, 'Mes cerrado.') })
  await userEvent.tab()
  button('Confirmar').element().focus()
  await userEvent.keyboard('{Enter}')
  await expect.element(alert).toMatchTextContent('Mes cerrado.')
  await expect.element(amount).toHaveFocus()
})

test.each([
  ['a customer who owes nothing', sampleStatement([])],
  ['a user without permission', { ...sampleStatement([LATE]), puede_registrar: false }],
])('there is no payment button for %s', async (_, response) => {
  fakeServer({ [LIST]: sampleAccountsData([sampleAccount('Alba')]), [STATEMENT]: response })
  await renderScreen(<CurrentAccountsWorkspace />)
  await button('Ver detalle de Alba').click()
  await expect.element(button('Copiar resumen')).toBeVisible()
  expect(button('Registrar cobro').query()).toBeNull()
})

test('if a payment moves its account down the list, the page scrolls along and the statement gets the focus', async () => {
  const others = Array.from({ length: 40 }, (_, at) => sampleAccount(`Brisa ${at}`))
  let rows = [sampleAccount('Alba'), ...others]
  await openForm(sampleAccount('Alba'), () => [LATE], {
    [LIST]: () => sampleAccountsData(rows),
    [COLLECT]() {
      rows = [...others.slice(0, 15), sampleAccount('Alba', { saldo: 200 }), ...others.slice(15)]
      return { id: 'cob-1' }
    },
  })
  const row = page.getByRole('row', { name: /^Alba/ })
  const { top } = row.element().getBoundingClientRect()
  await button('Confirmar').click()
  await expect.element(row).toMatchTextContent(/\$\s200,00/)
  expect(Math.abs(row.element().getBoundingClientRect().top - top)).toBeLessThan(2)
  await expect.element(page.getByRole('region', { name: /Alba/ })).toHaveFocus()
  expect(page.getByRole('status').query()).toBeNull()
})

test('if a payment removes its account from a long list, a message in view says so and focus stays nearby', async () => {
  const others = Array.from({ length: 40 }, (_, at) => sampleAccount(`Brisa ${at}`))
  let rows = [...others, sampleAccount('Alba')]
  await openForm(sampleAccount('Alba'), () => [LATE], {
    [LIST]: () => sampleAccountsData(rows),
    [COLLECT]() {
      rows = others
      return { id: 'cob-1' }
    },
  })
  await expect.element(amount).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  const message = page.getByText(/^Registramos el cobro de \$\s1.500,00 de Alba/)
  await expect.element(message).toBeInViewport()
  expect(document.activeElement).not.toBe(document.body)
  // It must not cover the name of the next customer.
  await button('Ver detalle de Brisa 39').click()
  await expect.element(message).not.toBeInViewport()
})

test('on a phone, a movement shows its date, amount and balance without horizontal scrolling', async () => {
  await page.viewport(390, 800)
  fakeServer({ [STATEMENT]: { ...sampleStatement([]), movimientos: [COLLECTION] } })
  await renderScreen(<CurrentAccountsWorkspace d={sampleAccountsData([sampleAccount('Alba')])} />)
  await button('Ver detalle de Alba').click()
  await expect
    .element(page.getByRole('row', { name: /00003730/ }).last())
    .toMatchTextContent(/15\/06\/2026.*16\.596\.347,90.*Haber \$\s1\.099\.285,00/)
  const table = page.getByRole('table', { name: 'Movimientos' }).element().parentElement
  expect((table?.scrollWidth ?? 0) - (table?.clientWidth ?? 0)).toBe(0)
  await page.viewport(1280, 800)
  await expect
    .element(page.getByRole('row', { name: /00003730/ }).last())
    .toMatchTextContent(/Cheque—\$\s1\.099\.285,00\$\s16\.596\.347,90$/)
})
