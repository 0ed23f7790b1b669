import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { createStore, useStore } from '#base/store.ts'
import { financeTexts } from '#locale/texts/finance.ts'
import { textsIn } from '#locale/translate.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { AccountsWidget } from './AccountsWidget.tsx'
import { ACCOUNTS, PROJECTION, WITHOUT_BALANCE } from './cash.fixture.ts'
import { createProjectionCsv } from './projectionRules.ts'
import { TreasuryProjection } from './TreasuryProjection.tsx'

const button = (name: string | RegExp) => page.getByRole('button', { name })

test('a horizon that fails to load shows no figures; once loaded, it is refetched when the card gets new data', async () => {
  const long = (entradas: number) => () => ({ caja: { ...PROJECTION, horizonte: 90, entradas } })
  let respond: () => object = errorResponse(500, 'Se cayó.')
  const requests = fakeServer({ 'GET /api/treasury/workspace': () => respond() })
  const given = createStore(PROJECTION)
  const Projection = () => <TreasuryProjection d={useStore(given)} />
  await renderScreen(<Projection />)

  await button('90 días').click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('Se cayó.')
  await expect.element(page.getByText('Saldo proyectado')).not.toBeVisible()
  await expect.element(button('CSV')).toBeDisabled()
  const requested = requests.filter(({ path }) => path === '/api/treasury/workspace')
  expect(requested.map(({ query }) => String(query))).toEqual(['horizonte=90&agrupar=dia'])

  respond = long(777)
  await button('Volver a intentar').click()
  await expect.element(page.getByText(/777,00/)).toBeVisible()
  respond = long(888)
  given.set({ ...PROJECTION, entradas: 1 })
  await expect.element(page.getByText(/888,00/)).toBeVisible()

  given.set({ ...PROJECTION, horizonte: 60 })
  await expect.element(button('60 días')).toHaveAttribute('aria-pressed', 'true')
})

test('the table expands one day at a time, and the overdue tab disappears when nothing is overdue', async () => {
  const given = createStore(PROJECTION)
  const Projection = () => <TreasuryProjection d={useStore(given)} />
  const { container } = await renderScreen(<Projection />)
  await expect.element(page.getByText('2 cuentas en ARS')).toBeVisible()
  await expect
    .element(container)
    .toMatchTextContent(/Entradas\$\s500,50.*Salidas.*\$\s2\.000,00.*Saldo proyectado-\$\s499,50/)
  const table = page.getByRole('table')
  await button('Ver como tabla').click()
  await button('17/06/2026').click()
  await expect.element(table).toMatchTextContent('Hotel Mirador')
  await button('19/06/2026').click()
  await expect.element(table).toMatchTextContent('Camiones del Sur')
  await expect.element(table).not.toMatchTextContent('Hotel Mirador')

  await button(/^Aparte vencido/).click()
  await expect.element(table).toMatchTextContent('Edesur')
  given.set(WITHOUT_BALANCE)
  await expect.element(table).toMatchTextContent(/^FechaEntradasSalidasNeto17/)
  await expect.element(page.getByText('Flujo neto')).toBeVisible()
})

test('without any bank or invoice data, a sentence shows instead of empty axes', async () => {
  await renderScreen(<TreasuryProjection d={{ ...WITHOUT_BALANCE, entradas: 0, salidas: 0 }} />)
  await expect.element(page.getByText(/^Todavía no hay datos/)).toBeVisible()
})

test('the CSV file has a balance column only if there is a balance', () => {
  const t = textsIn('es', financeTexts)
  const firstLines = (caja: typeof PROJECTION) => createProjectionCsv(caja, t).content.split('\n', 2)
  expect(firstLines(PROJECTION)).toEqual([
    'Desde,Hasta,Entradas,Salidas,Flujo neto,Saldo',
    '2026-06-17,2026-06-17,500.5,0,500.5,1500.5',
  ])
  expect(firstLines(WITHOUT_BALANCE)).toEqual([
    'Desde,Hasta,Entradas,Salidas,Flujo neto',
    '2026-06-17,2026-06-17,500.5,0,500.5',
  ])
})

test('an account shows only the details that matter for its state, and each currency has its own sum', async () => {
  const { container } = await renderScreen(<AccountsWidget d={ACCOUNTS} />)
  const row = (hasText: string) => expect.element(page.getByRole('listitem').filter({ hasText }))
  await row('Al día').not.toMatchTextContent('Último movimiento')
  await row('Atrasada').toMatchTextContent(/-USD\s3\.480,00.*salió 0.*Último movimiento: 08\/06\/2026/)
  await row('Pide verificación').toMatchTextContent('—El banco no informa el saldoPide')
  await row('Sin movimientos').not.toMatchTextContent('Este mes')
  await row('embargada').toBeVisible()
  await expect.element(container).toMatchTextContent(/731,20 \(faltan cuentas sin saldo\)-USD\s3\.480,00$/)
})

test('on a phone, the amount of an overdue bill is visible', async () => {
  await page.viewport(390, 900)
  await renderScreen(<TreasuryProjection d={PROJECTION} />)
  await button(/^Aparte vencido/).click()
  await expect.element(page.getByRole('table')).toMatchTextContent(/VencimientoImporteProveedor/)
})
