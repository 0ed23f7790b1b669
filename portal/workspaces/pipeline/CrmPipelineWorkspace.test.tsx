import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { CrmDeal } from '#core/api/crm.ts'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { failing, fakeServer, type RecordedRequest } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { CrmPipelineWorkspace } from './CrmPipelineWorkspace.tsx'
import { activity, deal, pipeline } from './pipeline.fixture.ts'

const READ = 'GET /api/crm/workspace'
const CUSTOMERS = { 'GET /api/invoicing/customers': { items: [], total: 0 } }
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const field = (label: string) => page.getByLabelText(label, { exact: true })
const cardIn = (stage: string) =>
  page.getByRole('region', { name: stage, exact: true }).getByRole('button', { name: /^Abono/ })
const writes = (requests: RecordedRequest[]) =>
  requests.filter(({ method }) => method !== 'GET').map(({ body }) => body)

beforeEach(() => page.viewport(1280, 1000))

test('a refused move leaves the card and says why; the next one takes the focus along', async () => {
  let data = pipeline({ deals: [deal('a'), deal('b', { currency: 'USD' })] })
  let refused = false
  const requests = fakeServer({
    [READ]: () => data,
    'PATCH /api/crm/deals/a'() {
      refused = !refused
      if (refused) return failing(409, 'La está editando Lucía.')()
      data = pipeline({ deals: [deal('a', { stage: 'qualified' })] })
    },
  })
  await renderScreen(<CrmPipelineWorkspace payload={data} />)
  await button('Pasar a Calificado').click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('La está editando Lucía.')
  await expect.element(cardIn('Prospecto')).toBeVisible()

  await userEvent.keyboard('{Enter}')
  await expect.element(cardIn('Calificado')).toHaveFocus()
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument()
  expect(writes(requests)).toEqual([{ stage: 'qualified' }, { stage: 'qualified' }])
})

test('a deal that a colleague has won since the board was read is not reopened, but shown where it is', async () => {
  let data = pipeline({ deals: [deal('a')] })
  const requests = fakeServer({ [READ]: () => data, 'PATCH /api/crm/deals/a': {} })
  await renderScreen(<CrmPipelineWorkspace />)
  await expect.element(cardIn('Prospecto')).toBeVisible()
  data = pipeline({ deals: [deal('a', { stage: 'won' })] })
  await button('Pasar a Calificado').click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('ya está en Ganada')
  await expect.element(cardIn('Ganada')).toBeVisible()
  expect(writes(requests)).toEqual([])
})

test.each<[string, (card: Element) => void]>([
  ['scrolling', (card) => card.scrollIntoView()],
  ['a focus that runs ahead of the scrolling', (card) => card.querySelector('button')?.focus({ preventScroll: true })],
])('the last of a column of 80 cards is reached by %s', async (_, goTo) => {
  const data = pipeline({ deals: Array.from({ length: 80 }, (_, index) => deal(String(index))) })
  fakeServer({ [READ]: data })
  await renderScreen(<CrmPipelineWorkspace payload={data} />)
  function goOn() {
    const cards = [...document.querySelectorAll('[aria-label=Prospecto] li')]
    cards.slice(-1).forEach(goTo)
    return cards.length
  }
  await expect.poll(goOn).toBe(80)
})

test('a search that fails shows no unfiltered deals, and can be taken back', async () => {
  const { kpis } = pipeline()
  const data = pipeline({
    deals: [deal('a')],
    kpis: { ...kpis, openCents: 90_000, weightedCents: 4500, wonCents: 1200 },
  })
  fakeServer({ [READ]: ({ query }) => (query.get('q') ? failing(500, 'Sin base.')() : data) })
  const { container } = await renderScreen(<CrmPipelineWorkspace payload={data} />)
  await expect
    .element(container)
    .toMatchTextContent(/Pipeline abierto · ARS\$\s900,00.*Forecast ponderado\$\s45,00.*Ganado · ARS\$\s12,00/)
  await page.getByRole('searchbox').fill('norte')
  await expect.element(page.getByRole('alert')).toMatchTextContent('Sin base.')
  await expect.element(page.getByText(/Abono a|Forecast ponderado/)).not.toBeInTheDocument()
  await button('Limpiar búsqueda').click()
  await expect.element(cardIn('Prospecto')).toBeVisible()
})

test('without a dataset, an answer that is no pipeline ends the waiting with a retry', async () => {
  const answers = [{ ok: true }, pipeline({ deals: [deal('a')] })]
  fakeServer({ [READ]: () => answers.shift() })
  await renderScreen(<CrmPipelineWorkspace />)
  await button('Volver a intentar').click()
  await expect.element(cardIn('Prospecto')).toBeVisible()
})

test('tasks are ticked without waiting for each other, and none twice', async () => {
  const data = pipeline({ activities: [activity('x'), activity('y')] })
  const never = () => new Promise(() => {})
  const requests = fakeServer({
    [READ]: data,
    'PATCH /api/crm/activities/x': never,
    'PATCH /api/crm/activities/y': never,
  })
  await renderScreen(<CrmPipelineWorkspace payload={data} />)
  await page.getByRole('tab', { name: 'Tareas y seguimiento' }).click()
  await button('Marcar completada').first().click()
  await userEvent.keyboard('{Enter}')
  await button('Marcar completada').last().click()
  await expect
    .poll(() => requests.filter(({ method }) => method === 'PATCH').map(({ path }) => path.at(-1)))
    .toEqual(['x', 'y'])
})

test('an activity that is put away half written is still there, and once saved is not', async () => {
  const data = pipeline({ activities: [activity('x')] })
  fakeServer({ [READ]: data, 'POST /api/crm/activities': {} })
  await renderScreen(<CrmPipelineWorkspace payload={data} />)
  await page.getByRole('tab', { name: 'Tareas y seguimiento' }).click()
  await button('Registrar actividad').click()
  await field('Resumen').fill('Llamar')
  await userEvent.keyboard('{Escape}')
  await expect.element(button('Registrar actividad')).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  await expect.element(field('Resumen')).toHaveFocus()
  await expect.element(field('Resumen')).toHaveValue('Llamar')
  await button('Guardar actividad').click()
  await expect.element(field('Resumen')).not.toBeInTheDocument()
  await button('Registrar actividad').click()
  await expect.element(field('Resumen')).toHaveValue('')
})

test('the drawer keeps what is typed through a logged activity, and sends no amount that it cannot read', async () => {
  let data = pipeline({ deals: [deal('a')] })
  const requests = fakeServer({
    ...CUSTOMERS,
    [READ]: () => data,
    'POST /api/crm/activities'() {
      data = pipeline({ deals: [deal('a', { pendingTasks: 1 })], activities: [activity('x', { dealId: 'a' })] })
    },
    'PATCH /api/crm/deals/a': {},
  })
  await renderScreen(
    <>
      <CrmPipelineWorkspace payload={data} />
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
  expect(writes(requests)).toMatchObject([
    { dealId: 'a', dueDate: '2026-05-20' },
    { amountCents: 1_200_000, notes: 'Pide 30 días' },
  ])
})

test('a new opportunity that the search hides says where it is, until it can be seen', async () => {
  let deals = [deal('a')]
  fakeServer({
    ...CUSTOMERS,
    [READ]: ({ query }) => pipeline({ deals: query.get('q') ? [] : deals }),
    'POST /api/crm/deals'() {
      deals = [deal('a'), deal('b', { title: 'Vasos' })]
    },
  })
  await renderScreen(<CrmPipelineWorkspace payload={pipeline({ deals })} />)
  await page.getByRole('searchbox').fill('estadio')
  await button('Nueva oportunidad').click()
  await field('Título de la oportunidad').fill('Vasos')
  await button('Crear oportunidad').click()
  const notice = page.getByText(/^Guardamos «Vasos» en Prospecto, en ARS/)
  await expect.element(notice).toBeVisible()
  await page.getByRole('searchbox').fill('')
  await expect.element(notice).not.toBeInTheDocument()
})

test('a reader opens everything and is offered no write', async () => {
  const data = pipeline({ canEdit: undefined, deals: [deal('a')], activities: [activity('x', { dealId: 'a' })] })
  const anyWrite = button(/Nueva|Agregar|Pasar|Registrar|Marcar|Eliminar|Guardar|Archivar/)
  fakeServer({ [READ]: data })
  await renderScreen(<CrmPipelineWorkspace payload={data} />)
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

test('an opportunity without its stage, probability and id shows gaps, and the others stand', async () => {
  const gaps = { id: undefined, stage: null, probability: undefined } as unknown as Partial<CrmDeal>
  const data = pipeline({ deals: [deal('a', gaps), deal('b')] })
  Object.assign(data.kpis, { wonCount: null, overdueTasks: undefined })
  fakeServer({ [READ]: data })
  await renderScreen(<CrmPipelineWorkspace payload={data} />)
  await expect.element(cardIn('Prospecto')).toBeVisible()
  await page.getByRole('tab', { name: /Oportunidades/ }).click()
  await expect.element(page.getByText('— · —%')).toBeVisible()
  expect(document.body.textContent).not.toMatch(/undefined|null|NaN/)
})
