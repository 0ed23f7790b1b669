import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { PersonalMovement } from '#core/api/personalFinanceRecords.ts'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { errorResponse, fakeServer, type RecordedRequest } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { RENT, sampleHouseholdData, sampleMovement } from './household.fixture.ts'
import { PersonalFinanceWorkspace } from './PersonalFinanceWorkspace.tsx'

const READ = 'GET /api/personal-finance/workspace'
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const field = (name: string) => page.getByRole('textbox', { name, exact: true })
const text = (words: string) => page.getByText(words, { exact: true })
const choose = async (name: string, option: string) => {
  await page.getByRole('combobox', { name }).click()
  await page.getByRole('option', { name: option }).click()
}
const openTab = (name: string) => page.getByRole('tab', { name, exact: true }).click()
const expectAlert = (words: string) => expect.element(page.getByRole('alert')).toMatchTextContent(words)
const sentWrites = (requests: RecordedRequest[]) =>
  requests.filter(({ method }) => method !== 'GET').map(({ body }) => body)

async function open(d = sampleHouseholdData(), responses: Parameters<typeof fakeServer>[0] = {}) {
  const requests = fakeServer({ [READ]: d, ...responses })
  await renderScreen(
    <>
      <PersonalFinanceWorkspace d={d} />
      <ConfirmDialogHost />
    </>,
  )
  return requests
}

beforeEach(() => page.viewport(1280, 1000))

test('figures are labeled with their own month while the next one loads and disappear if it fails, but typed text stays', async () => {
  const december = sampleHouseholdData({ subscriptions: [RENT] })
  const january = Promise.withResolvers<void>()
  await open(december, {
    [READ]: ({ query }) =>
      query.get('mes') === '2027-01' ? january.promise.then(errorResponse(500, 'Sin base.')) : december,
  })
  await button('Registrar movimiento').click()
  await field('Descripción').fill('Pan')
  await button('Cancelar').click()
  await expect.element(button('Registrar movimiento')).toHaveFocus()
  await openTab('Suscripciones y fijos')
  await button('Nueva suscripción').click()
  await field('Nombre').fill('Club')

  await button('Mes siguiente').click()
  await expect.element(text('Enero de 2027')).toBeVisible()
  await expect.element(text('Diciembre de 2026')).toBeVisible()
  await expect.element(button('Registrar en 2026-12')).toBeVisible()
  january.resolve()
  await expectAlert('Sin base.')
  await expect.element(text('Balance / Ahorro')).not.toBeVisible()

  await button('Mes anterior').click()
  await expect.element(field('Nombre')).toHaveValue('Club')
  await button('Registrar movimiento').click()
  await expect.element(field('Descripción')).toHaveValue('Pan')
})

test('without initial data, an invalid response shows an error with a retry button', async () => {
  const responses = [{ ok: true }, sampleHouseholdData({ movements: [sampleMovement('Pan')] })]
  fakeServer({ [READ]: () => responses.shift() })
  await renderScreen(<PersonalFinanceWorkspace />)
  await button('Volver a intentar').click()
  await expect.element(text('Pan')).toBeVisible()
})

test('the drawer focuses the missing field, keeps a rejected movement, and is cleared after a save', async () => {
  const responses = [errorResponse(400, 'Falta la fecha.')(), {}]
  const requests = await open(sampleHouseholdData(), {
    'POST /api/personal-finance/movements': () => responses.shift(),
  })
  await button('Registrar movimiento').click()
  await button('Ingreso').click()
  await button('Guardar movimiento').click()
  await expectAlert('Escribí una descripción.')
  await userEvent.keyboard('Clase {Enter}')
  await expectAlert('El importe debe ser mayor a cero.')
  await userEvent.keyboard('12.000,5{Enter}')
  await expectAlert('Falta la fecha.')
  await button('Guardar movimiento').click()
  await expect.element(field('Descripción')).not.toBeInTheDocument()

  const sent = { kind: 'income', title: 'Clase', category: 'Sueldo', date: '2026-12-18', amountCents: 1_200_050 }
  expect(sentWrites(requests)).toMatchObject([sent, sent])
  await button('Registrar movimiento').click()
  await expect.element(field('Importe total')).toHaveValue('')
})

test('an amount typed in pesos is not recorded in dollars after the page changes its currency', async () => {
  const monedas = ['ARS', 'USD']
  const pesos = sampleHouseholdData({ monedas })
  const requests = await open(pesos, {
    [READ]: ({ query }) => (query.get('moneda') === 'ARS' ? pesos : sampleHouseholdData({ monedas, moneda: 'USD' })),
    'POST /api/personal-finance/movements': {},
  })
  await button('Registrar movimiento').click()
  await field('Descripción').fill('Pan')
  await field('Importe total').fill('15.000')
  await button('Cancelar').click()
  await button('USD').click()
  await expect.element(text('Ingresos · USD')).toBeVisible()
  await button('Registrar movimiento').click()
  await button('Guardar movimiento').click()
  await expect.element(page.getByText(/^Registramos «Pan»/)).toBeVisible()
  expect(sentWrites(requests)).toMatchObject([{ amountCents: 1_500_000, currency: 'ARS' }])
})

test('the form shows the currency of a page in Mexican pesos, and offers it again after another choice', async () => {
  await open(sampleHouseholdData({ moneda: 'MXN' }))
  await button('Registrar movimiento').click()
  const currency = page.getByRole('combobox', { name: 'Moneda' })
  await expect.element(currency).toMatchTextContent('MXN')
  await choose('Moneda', 'USD')
  await choose('Moneda', 'MXN')
  await expect.element(currency).toMatchTextContent('MXN')
})

test('editing a limit shows its amount in its own currency, saves an empty field as 0, and then returns focus', async () => {
  const budget = { category: 'Salud', movements: 0, spentCents: 0, limitCents: 1_200_000, pctUsed: 0 }
  const monedas = ['ARS', 'USD']
  const pesos = sampleHouseholdData({ monedas, categories: [budget] })
  const requests = await open(pesos, {
    [READ]: ({ query }) => (query.get('moneda') === 'ARS' ? pesos : sampleHouseholdData({ monedas, moneda: 'USD' })),
    'PUT /api/personal-finance/budgets': {},
  })
  const picker = page.getByRole('combobox', { name: 'Definir presupuesto de categoría' })
  await picker.click()
  await page.getByRole('option', { name: 'Salud' }).click()
  await expect.element(field('Salud (ARS):')).toHaveValue('12.000,00')
  await expect.element(field('Salud (ARS):')).toHaveFocus()
  await button('USD').click()
  await expect.element(text('Control mensual en USD')).toBeVisible()
  await field('Salud (ARS):').clear()
  await button('Guardar').click()
  await expect.element(picker).toHaveFocus()
  expect(sentWrites(requests)).toEqual([{ category: 'Salud', currency: 'ARS', limitCents: 0 }])
})

test('Escape first closes an open list, then the form, which keeps the typed text', async () => {
  await open()
  await openTab('Suscripciones y fijos')
  await button('Nueva suscripción').click()
  await field('Nombre').fill('Club')
  await page.getByRole('combobox', { name: 'Frecuencia' }).click()
  await userEvent.keyboard('{Escape}')
  await expect.element(page.getByRole('listbox')).not.toBeInTheDocument()
  await expect.element(field('Nombre')).toBeVisible()
  await userEvent.keyboard('{Escape}')
  await expect.element(field('Nombre')).not.toBeInTheDocument()
  await expect.element(button('Nueva suscripción')).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  await expect.element(field('Nombre')).toHaveValue('Club')
})

test('an invalid day is not sent, and a rejected pause shows the error', async () => {
  const requests = await open(sampleHouseholdData({ subscriptions: [RENT] }), {
    'POST /api/personal-finance/subscriptions': {},
    'PATCH /api/personal-finance/subscriptions/rent': errorResponse(404, 'Ya no existe.'),
  })
  await openTab('Suscripciones y fijos')
  await button('Nueva suscripción').click()
  await field('Nombre').fill('Club')
  await field('Importe').fill('100')
  await field('Día del mes').fill('-3')
  await button('Guardar').click()
  await expectAlert('del 1 al 31')
  await field('Día del mes').fill('31')
  await choose('Moneda', 'USD')
  await button('Guardar').click()
  await expect.element(button('Nueva suscripción')).toHaveFocus()
  await button('Pausar').click()
  await expectAlert('Ya no existe.')
  const club = { title: 'Club', category: 'Suscripciones', amountCents: 10_000, currency: 'USD' }
  expect(sentWrites(requests)).toEqual([{ ...club, frequency: 'mensual', billingDay: 31 }, { active: false }])
})

test('a fixed cost that the month already contains is recorded again only after a confirmation', async () => {
  const requests = await open(sampleHouseholdData({ subscriptions: [RENT], movements: [sampleMovement(RENT.title)] }), {
    'POST /api/personal-finance/movements': {},
  })
  await openTab('Suscripciones y fijos')
  await button('Registrar en 2026-12').click()
  await button('Cancelar').click()
  expect(sentWrites(requests)).toEqual([])
  await button('Registrar en 2026-12').click()
  await button('Registrar otra vez').click()
  await expect.poll(() => sentWrites(requests)).toHaveLength(1)
})

test('a fixed cost in a currency that the page does not show is reported as recorded, and recorded again only after a confirmation', async () => {
  const movements: PersonalMovement[] = []
  const pesos = sampleHouseholdData({ subscriptions: [{ ...RENT, currency: 'USD' }] })
  await open(pesos, {
    [READ]: ({ query }) => (query.get('moneda') === 'USD' ? { ...pesos, movements } : pesos),
    'POST /api/personal-finance/movements': () => {
      movements.push(sampleMovement(RENT.title))
      return {}
    },
  })
  await openTab('Suscripciones y fijos')
  await button('Registrar en 2026-12').click()
  await expect.element(page.getByText(/^Registramos «Alquiler»/)).toBeVisible()
  await button('Registrar en 2026-12').click()
  await expect.element(button('Registrar otra vez')).toBeVisible()
})

test('after a lost response, only the same button needs confirmation to repeat its write', async () => {
  const requests = await open(sampleHouseholdData({ subscriptions: [RENT] }), {
    [READ]: ({ query }) => sampleHouseholdData({ mes: query.get('mes') ?? '', subscriptions: [RENT] }),
    'POST /api/personal-finance/subscriptions': errorResponse(500, 'Se cortó.'),
    'POST /api/personal-finance/movements': errorResponse(500, 'Se cortó.'),
    'PUT /api/personal-finance/accounts': {},
  })
  const expectWriteCount = (times: number) => expect.poll(() => sentWrites(requests)).toHaveLength(times)
  await openTab('Suscripciones y fijos')
  await button('Nueva suscripción').click()
  await field('Nombre').fill('Club')
  await field('Importe').fill('100')
  await button('Guardar').click()
  await expectWriteCount(1)
  await button('Registrar en 2026-12').click()
  await expectWriteCount(2)
  await button('Mes siguiente').click()
  await button('Registrar en 2027-01').click()
  await expectWriteCount(3)
  await openTab('Patrimonio')
  await button('Agregar cuenta').click()
  await field('Nombre').fill('Caja')
  await button('Guardar cuenta').click()
  await expectWriteCount(4)
})

test('debts are shown with a minus sign, and users who may only read see no buttons that change data', async () => {
  const balances = [
    ['banco', -100],
    ['banco', 200],
    ['deuda', 5000],
    ['deuda', -7000],
  ] as const
  const accounts = balances.map(([kind, balanceCents], id) => ({
    id: `${id}`,
    name: '',
    kind,
    balanceCents,
    currency: 'ARS',
  }))
  const netWorthByCurrency = [{ currency: 'ARS', assetsCents: 200, debtsCents: 12_100, netCents: -11_900 }]
  const lists = { accounts, netWorthByCurrency, subscriptions: [RENT], movements: [sampleMovement('Pan')] }
  await open(sampleHouseholdData({ canEdit: undefined, ...lists }))
  for (const tab of ['Resumen y presupuestos', 'Suscripciones y fijos', 'Patrimonio']) {
    await openTab(tab)
    await expect.element(button(/Registrar|Eliminar|Nueva|Agregar|Pausar/)).not.toBeInTheDocument()
    await expect.element(page.getByRole('combobox')).not.toBeInTheDocument()
  }
  for (const shown of ['-$ 1,00', '$ 2,00', '-$ 50,00', '-$ 70,00', 'Activos: $ 2,00 · Deudas: $ 121,00'])
    await expect.element(text(shown)).toBeVisible()
})

test('a debt in dollars is saved in dollars', async () => {
  const requests = await open(sampleHouseholdData(), { 'PUT /api/personal-finance/accounts': {} })
  await openTab('Patrimonio')
  await button('Agregar cuenta').click()
  await field('Nombre').fill('Préstamo')
  await choose('Tipo', 'Deuda / Pasivo')
  await choose('Moneda', 'USD')
  await field('Saldo').fill('1.500')
  await button('Guardar cuenta').click()
  await expect
    .poll(() => sentWrites(requests))
    .toEqual([{ name: 'Préstamo', kind: 'deuda', balanceCents: 150_000, currency: 'USD' }])
})

test('each figure of the month has its own label', async () => {
  const { kpis } = sampleHouseholdData()
  const categories = [{ category: 'Salud', movements: 2, spentCents: 8000, limitCents: 10_000, pctUsed: 80 }]
  const share = { installmentCents: 1250, remainingCents: 8750, currentInstallment: 5, installmentsTotal: 12 }
  const about = { category: 'Hogar', lastInstallmentMonth: '2027-07', cardName: 'Visa', currency: 'ARS' }
  await open(
    sampleHouseholdData({
      kpis: { ...kpis, incomeCents: 5000, expenseCents: 8000, balanceCents: -3000 },
      movements: [sampleMovement('Pan'), sampleMovement('Clase', { kind: 'income' })],
      categories,
      installmentForecast: [{ mes: '2026-12', totalCents: 1250 }],
      installmentPlans: [{ id: 'h', title: 'Heladera', ...about, ...share }],
    }),
  )
  for (const figures of [
    /Ingresos · ARS\$\s50,00.*Gastos del mes · ARS\$\s80,00.*Balance \/ Ahorro-\$\s30,00/,
    /Salud \(2\)\$\s80,00\/ \$\s100,00/,
    /Pan.*-\$\s12,50.*Clase.*\+\$\s12,50/,
  ])
    await expect.element(document.body).toMatchTextContent(figures)
  await openTab('Tarjetas y cuotas')
  await expect.element(page.getByRole('row', { name: /Heladera.*\$\s12,50.*\$\s87,50/ })).toBeVisible()
  const forecast = page.getByRole('application', { name: 'Cuotas por mes en ARS' })
  await expect.element(forecast).toBeVisible()
  forecast.element().focus()
  await expect.element(page.getByRole('status').getByText(/^\$\s12,50$/)).toBeVisible()
})

test('deleting an installment deletes the whole purchase, so it needs confirmation', async () => {
  const movements = [sampleMovement('Pan'), sampleMovement('Heladera', { installmentNumber: 5, installmentsTotal: 12 })]
  const requests = await open(sampleHouseholdData({ movements }), {
    'DELETE /api/personal-finance/movements/Heladera': {},
  })
  const remove = page.getByRole('row', { name: /Heladera/ }).getByRole('button')
  await remove.click()
  await expect.element(page.getByRole('dialog')).toMatchTextContent('sus 12 cuotas')
  await page.getByRole('dialog').getByRole('button', { name: 'Cancelar' }).click()
  expect(sentWrites(requests)).toEqual([])
  await remove.click()
  await page.getByRole('dialog').getByRole('button', { name: 'Eliminar' }).click()
  await expect.poll(() => sentWrites(requests)).toHaveLength(1)
})
