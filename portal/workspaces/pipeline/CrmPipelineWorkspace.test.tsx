import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { CrmDeal } from '#core/api/crm.ts'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { errorResponse, fakeServer, type RecordedRequest } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { CrmPipelineWorkspace } from './CrmPipelineWorkspace.tsx'
import { sampleCrmActivity, sampleCrmDeal, samplePipelineData } from './pipeline.fixture.ts'

const READ = 'GET /api/crm/workspace'
const CUSTOMERS = { 'GET /api/invoicing/customers': { items: [], total: 0 } }
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const field = (label: string) => page.getByLabelText(label, { exact: true })
const cardIn = (stage: string) =>
  page.getByRole('region', { name: stage, exact: true }).getByRole('button', { name: /^Abono/ })
const sentWrites = (requests: RecordedRequest[]) =>
  requests.filter(({ method }) => method !== 'GET').map(({ body }) => body)

beforeEach(() => page.viewport(1280, 1000))

test('a rejected move leaves the card in place and shows the error; after a successful one, focus follows the card', async () => {
  let data = samplePipelineData({ deals: [sampleCrmDeal('a'), sampleCrmDeal('b', { currency: 'USD' })] })
  let rejected = false
  const requests = fakeServer({
    [READ]: () => data,
    'PATCH /api/crm/deals/a'() {
      rejected = !rejected
      if (rejected) return errorResponse(409, 'La está editando Lucía.')()
      data = samplePipelineData({ deals: [sampleCrmDeal('a', { stage: 'qualified' })] })
    },
  })
  await renderScreen(<CrmPipelineWorkspace d={data} />)
  await button('Pasar a Calificado').click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('La está editando Lucía.')
  await expect.element(cardIn('Prospecto')).toBeVisible()

  await userEvent.keyboard('{Enter}')
  await expect.element(cardIn('Calificado')).toHaveFocus()
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument()
  expect(sentWrites(requests)).toEqual([{ stage: 'qualified' }, { stage: 'qualified' }])
})

test('a deal that a colleague has won in the meantime is not reopened, but shown in its current stage', async () => {
  let data = samplePipelineData({ deals: [sampleCrmDeal('a')] })
  const requests = fakeServer({ [READ]: () => data, 'PATCH /api/crm/deals/a': {} })
  await renderScreen(<CrmPipelineWorkspace />)
  await expect.element(cardIn('Prospecto')).toBeVisible()
  data = samplePipelineData({ deals: [sampleCrmDeal('a', { stage: 'won' })] })
  await button('Pasar a Calificado').click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('ya está en Ganada')
  await expect.element(cardIn('Ganada')).toBeVisible()
  expect(sentWrites(requests)).toEqual([])
})

test.each([
  {
    action: 'archive',
    async prepare() {},
    async send() {
      await button('Archivar').click()
      await page.getByRole('dialog', { name: 'Archivar oportunidad' }).getByRole('button', { name: 'Archivar' }).click()
    },
    sent: [undefined],
  },
  {
    action: 'reopen',
    async prepare() {
      await page.getByRole('combobox', { name: 'Etapa' }).click()
      await page.getByRole('option', { name: 'Calificado' }).click()
    },
    send: () => button('Guardar cambios').click(),
    sent: [{ stage: 'qualified', probability: 35 }],
  },
])('the drawer says that a colleague has won the deal in the meantime; a second try can $action it', async (test) => {
  let data = samplePipelineData({ deals: [sampleCrmDeal('a')] })
  const requests = fakeServer({
    ...CUSTOMERS,
    [READ]: () => data,
    'PATCH /api/crm/deals/a': {},
    'DELETE /api/crm/deals/a': {},
  })
  await renderScreen(
    <>
      <CrmPipelineWorkspace d={data} />
      <ConfirmDialogHost />
    </>,
  )
  await cardIn('Prospecto').click()
  data = samplePipelineData({ deals: [sampleCrmDeal('a', { stage: 'won' })] })
  await test.prepare()
  await test.send()
  await expect.element(page.getByRole('alert')).toMatchTextContent('ya está en Ganada')
  expect(sentWrites(requests)).toEqual([])
  await test.send()
  await expect.poll(() => sentWrites(requests)).toEqual(test.sent)
})

test.each<[string, (card: Element) => void]>([
  ['scrolling', (card) => card.scrollIntoView()],
  ['moving focus faster than the page scrolls', (card) => card.querySelector('button')?.focus({ preventScroll: true })],
])('the last of 80 cards in a column can be reached by %s', async (_, goTo) => {
  const data = samplePipelineData({ deals: Array.from({ length: 80 }, (_, index) => sampleCrmDeal(String(index))) })
  fakeServer({ [READ]: data })
  await renderScreen(<CrmPipelineWorkspace d={data} />)
  function goToLastCard() {
    const cards = [...document.querySelectorAll('[aria-label=Prospecto] li')]
    cards.slice(-1).forEach(goTo)
    return cards.length
  }
  await expect.poll(goToLastCard).toBe(80)
})

test('if a search fails, no unfiltered deals are shown, and the search can be cleared', async () => {
  const { kpis } = samplePipelineData()
  const data = samplePipelineData({
    deals: [sampleCrmDeal('a')],
    kpis: { ...kpis, openCents: 90_000, weightedCents: 4500, wonCents: 1200 },
  })
  fakeServer({ [READ]: ({ query }) => (query.get('q') ? errorResponse(500, 'Sin base.')() : data) })
  const { container } = await renderScreen(<CrmPipelineWorkspace d={data} />)
  await expect
    .element(container)
    .toMatchTextContent(/Pipeline abierto · ARS\$\s900,00.*Forecast ponderado\$\s45,00.*Ganado · ARS\$\s12,00/)
  await page.getByRole('searchbox').fill('norte')
  await expect.element(page.getByRole('alert')).toMatchTextContent('Sin base.')
  await expect.element(page.getByText(/Abono a|Forecast ponderado/)).not.toBeInTheDocument()
  await button('Limpiar búsqueda').click()
  await expect.element(cardIn('Prospecto')).toBeVisible()
})

test('without initial data, an invalid response shows an error with a retry button', async () => {
  const responses = [{ ok: true }, samplePipelineData({ deals: [sampleCrmDeal('a')] })]
  fakeServer({ [READ]: () => responses.shift() })
  await renderScreen(<CrmPipelineWorkspace />)
  await button('Volver a intentar').click()
  await expect.element(cardIn('Prospecto')).toBeVisible()
})

test('several tasks can be ticked without waiting, but none twice', async () => {
  const data = samplePipelineData({ activities: [sampleCrmActivity('x'), sampleCrmActivity('y')] })
  const neverRespond = () => new Promise(() => {})
  const requests = fakeServer({
    [READ]: data,
    'PATCH /api/crm/activities/x': neverRespond,
    'PATCH /api/crm/activities/y': neverRespond,
  })
  await renderScreen(<CrmPipelineWorkspace d={data} />)
  await page.getByRole('tab', { name: 'Tareas y seguimiento' }).click()
  await button('Marcar completada').first().click()
  await userEvent.keyboard('{Enter}')
  await button('Marcar completada').last().click()
  await expect
    .poll(() => requests.filter(({ method }) => method === 'PATCH').map(({ path }) => path.at(-1)))
    .toEqual(['x', 'y'])
})

test('an unsaved activity is still there when the form reopens after Escape, but not after a save or "Cancelar"', async () => {
  const data = samplePipelineData({ activities: [sampleCrmActivity('x')] })
  fakeServer({ [READ]: data, 'POST /api/crm/activities': {} })
  await renderScreen(<CrmPipelineWorkspace d={data} />)
  await page.getByRole('tab', { name: 'Tareas y seguimiento' }).click()
  await button('Registrar actividad').click()
  await field('Resumen').fill('Llamar')
  await userEvent.keyboard('{Escape}')
  await expect.element(button('Registrar actividad')).toHaveFocus()
  // Nobody would know which text is meant.
  expect(dispatchEvent(new Event('beforeunload', { cancelable: true }))).toBe(true)
  await userEvent.keyboard('{Enter}')
  await expect.element(field('Resumen')).toHaveFocus()
  await expect.element(field('Resumen')).toHaveValue('Llamar')
  await button('Guardar actividad').click()
  await expect.element(field('Resumen')).not.toBeInTheDocument()
  await button('Registrar actividad').click()
  await expect.element(field('Resumen')).toHaveValue('')
  await field('Resumen').fill('Llamar')
  await button('Cancelar').click()
  await button('Registrar actividad').click()
  await expect.element(field('Resumen')).toHaveValue('')
})

test('the drawer keeps typed text when an activity is saved, and never sends an invalid amount', async () => {
  let data = samplePipelineData({ deals: [sampleCrmDeal('a')] })
  const requests = fakeServer({
    ...CUSTOMERS,
    [READ]: () => data,
    'POST /api/crm/activities'() {
      data = samplePipelineData({
        deals: [sampleCrmDeal('a', { pendingTasks: 1 })],
        activities: [sampleCrmActivity('x', { dealId: 'a' })],
      })
    },
    'PATCH /api/crm/deals/a': {},
  })
  await renderScreen(
    <>
      <CrmPipelineWorkspace d={data} />
      <ConfirmDialogHost />
    </>,
  )
  await cardIn('Prospecto').click()
  await field('Notas').fill('Pide 30 días')
  await userEvent.keyboard('{Escape}')
  await page
    .getByRole('dialog', { name: 'Descartar cambios sin guardar' })
    .getByRole('button', { name: 'Cancelar' })
    .click()
  const title = field('Título de la oportunidad')
  await title.fill(' ')
  await button('Guardar cambios').click()
  await expect.element(title).toHaveFocus()
  await title.fill('Vasos')

  await field('Resumen').fill('Llamar x')
  await field('Vencimiento').fill('20/05/2026')
  await button('Guardar cambios').click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('Guardá primero la actividad')
  await button('Guardar actividad').click()
  await expect.element(page.getByText('Llamada · Llamar x')).toBeVisible()
  await expect.element(field('Resumen')).toHaveValue('')
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument()

  await field('Importe estimado').fill('doce mil')
  await button('Guardar cambios').click()
  await field('Importe estimado').fill('12.000')
  await button('Guardar cambios').click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(sentWrites(requests)).toMatchObject([
    { dealId: 'a', dueDate: '2026-05-20' },
    { amountCents: 1_200_000, notes: 'Pide 30 días' },
  ])
})

test('after an activity is saved, its deal can be saved without waiting for the refetch', async () => {
  const data = samplePipelineData({ deals: [sampleCrmDeal('a')] })
  const refetch = Promise.withResolvers<void>()
  let isSaved = false
  const requests = fakeServer({
    ...CUSTOMERS,
    [READ]() {
      if (!isSaved) return data
      refetch.resolve()
      return new Promise(() => {})
    },
    'POST /api/crm/activities'() {
      isSaved = true
    },
    'PATCH /api/crm/deals/a': {},
  })
  await renderScreen(<CrmPipelineWorkspace d={data} />)
  await cardIn('Prospecto').click()
  await field('Notas').fill('Pide 30 días')
  await field('Resumen').fill('Llamar')
  await button('Guardar actividad').click()
  await refetch.promise
  await button('Guardar cambios').click()
  await expect.poll(() => sentWrites(requests)).toMatchObject([{ title: 'Llamar' }, { notes: 'Pide 30 días' }])
})

test('if the search hides a new opportunity, a message says where it is until it becomes visible', async () => {
  let deals = [sampleCrmDeal('a')]
  fakeServer({
    ...CUSTOMERS,
    [READ]: ({ query }) => samplePipelineData({ deals: query.get('q') ? [] : deals }),
    'POST /api/crm/deals'() {
      deals = [sampleCrmDeal('a'), sampleCrmDeal('b', { title: 'Vasos' })]
    },
  })
  await renderScreen(<CrmPipelineWorkspace d={samplePipelineData({ deals })} />)
  await page.getByRole('searchbox').fill('estadio')
  await button('Nueva oportunidad').click()
  await field('Título de la oportunidad').fill('Vasos')
  await button('Crear oportunidad').click()
  const notice = page.getByText(/^Guardamos «Vasos» en Prospecto, en ARS/)
  await expect.element(notice).toBeVisible()
  await page.getByRole('searchbox').fill('')
  await expect.element(notice).not.toBeInTheDocument()
})

test('users who may only read can open everything, and see no buttons that change data', async () => {
  const data = samplePipelineData({
    canEdit: undefined,
    deals: [sampleCrmDeal('a')],
    activities: [sampleCrmActivity('x', { dealId: 'a' })],
  })
  const anyWrite = button(/Nueva|Agregar|Pasar|Registrar|Marcar|Eliminar|Guardar|Archivar/)
  fakeServer({ [READ]: data })
  await renderScreen(<CrmPipelineWorkspace d={data} />)
  await expect.element(cardIn('Prospecto')).toMatchTextContent(/\$\s1\.500,50/)
  expect(anyWrite.elements()).toEqual([])
  await cardIn('Prospecto').click()
  await expect.element(field('Importe estimado')).toBeDisabled()
  expect(anyWrite.elements()).toEqual([])
  await userEvent.keyboard('{Escape}')
  await page.getByRole('tab', { name: 'Tareas y seguimiento' }).click()
  await expect.element(page.getByText('Llamar x')).toBeVisible()
  expect(anyWrite.elements()).toEqual([])
})

test('an opportunity without stage, probability and id is shown with gaps, and the others are not affected', async () => {
  const gaps = { id: undefined, stage: null, probability: undefined } as unknown as Partial<CrmDeal>
  const data = samplePipelineData({ deals: [sampleCrmDeal('a', gaps), sampleCrmDeal('b')] })
  Object.assign(data.kpis, { wonCount: null, overdueTasks: undefined })
  fakeServer({ [READ]: data })
  await renderScreen(<CrmPipelineWorkspace d={data} />)
  await expect.element(cardIn('Prospecto')).toBeVisible()
  await page.getByRole('tab', { name: /Oportunidades/ }).click()
  await expect.element(page.getByText('— · —%')).toBeVisible()
  expect(document.body.textContent).not.toMatch(/undefined|null|NaN/)
})
