import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { sampleSettlementDetail } from '#workspaces/shared/settlements/settlement.fixture.ts'
import { SettlementsWorkspace } from './SettlementsWorkspace.tsx'
import { sampleSettlementsData } from './settlements.fixture.ts'

const [LIST, DETAIL] = ['GET /api/settlements/workspace', 'GET /api/settlements/detail']
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const textsOf = (selector: string) =>
  [...document.querySelectorAll(selector)].map(({ textContent }) => textContent.replace(/\s+/g, ' ').trim())

beforeEach(() => page.viewport(1400, 1200))

test.each([
  [
    true,
    true,
    10,
    ['Descuentos e impuestos', 'Conciliación bancaria', 'Desglose de', 'Acreditación', 'Pendientes banco'],
  ],
  [true, false, 9, ['Descuentos e impuestos', 'Ticket promedio neto', 'Desglose de']],
  [false, false, 7, ['Control de cierre', 'Ticket promedio neto']],
])(
  'with permission for taxes: %s and for the bank: %s, the open row spans all %i columns',
  async (taxes, bank, columns, expected) => {
    const d = sampleSettlementsData({ puede_ver_impuestos: taxes, puede_ver_conciliacion: bank })
    fakeServer({ [DETAIL]: sampleSettlementDetail() })
    await renderScreen(<SettlementsWorkspace d={d} />)
    await button('Ver detalle de 1').click()
    await expect.element(page.getByText('Ventas incluidas (2)')).toBeVisible()

    const optional = ['Descuentos e impuestos', 'Control de cierre', 'Conciliación bancaria', 'Ticket promedio neto']
    const parts = [...optional, 'Desglose de', 'Acreditación', 'Pendientes banco']
    expect(parts.filter((text) => document.body.textContent.includes(text))).toEqual(expected)
    const spanning = document.querySelector<HTMLTableCellElement>('.table-detail > td')
    expect([document.querySelector('thead tr')?.children.length, spanning?.colSpan]).toEqual([columns, columns])
  },
)

test('the tooltip of a badge opens on keyboard focus and on tap, without opening the row', async () => {
  await renderScreen(<SettlementsWorkspace d={sampleSettlementsData()} preview />)
  ;(button('Ver detalle de 1').element() as HTMLElement).focus()
  await userEvent.tab()
  await expect.element(page.getByRole('tooltip')).toMatchTextContent(/No cierra por: -\$\s12,50/)
  await button('Ventas').click()
  await expect.element(page.getByRole('tooltip', { name: /Diferencia vs\. ventas: \$\s80,00/ })).toBeInTheDocument()
  expect(document.querySelector('.table-detail')).toBeNull()
})

test('clicking an alert filters the list, and keeps the search; after an error the tabs stay without figures', async () => {
  const d = sampleSettlementsData({ puede_ver_conciliacion: false })
  const requests = fakeServer({
    [LIST]: ({ query }) => (query.get('estado') === 'todas' ? d : errorResponse(500, 'Sin respuesta.')()),
  })
  await renderScreen(<SettlementsWorkspace d={d} filtros={{ sociedad: 'insumos' }} />)
  await page.getByRole('searchbox').fill('norte')
  await expect.poll(() => requests.at(-1)?.query.get('buscar')).toBe('norte')
  await button(/^No cierran/).click()
  await expect.element(page.getByRole('alert').getByText('Sin respuesta.')).toBeVisible()
  expect(Object.fromEntries(requests.at(-1)?.query ?? [])).toEqual({
    ...d.periodo,
    sociedad: 'insumos',
    estado: 'con_diferencia',
    orden: 'fecha',
    dir: 'desc',
    limite: '60',
    buscar: 'norte',
    pagina: '1',
  })
  expect(textsOf('[role=tab]')).toEqual(['Todas', 'Con diferencia', 'Sin neto'])
  expect(document.body.textContent).not.toContain('5.700')
})

test('each tab shows the count and total of its own settlements', async () => {
  await renderScreen(<SettlementsWorkspace d={sampleSettlementsData()} preview />)
  expect(textsOf('[role=tab]')).toEqual([
    'Todas 6 ($ 5.700,00)',
    'Conciliadas 1 ($ 950,00)',
    'Pendientes banco 4 ($ 2.850,00)',
    'Con diferencia 1',
    'Sin neto 1',
  ])
})

test('gross, net and each kind of deduction have their own labels', async () => {
  const { container } = await renderScreen(<SettlementsWorkspace d={sampleSettlementsData()} preview />)
  for (const figures of [
    /Neto liquidado\$\s5\.700,00.*Bruto liquidado\$\s6\.000,00.*Descuentos e impuestos\$\s300,00/,
    /Comisiones \$\s180,00.*Impuestos \$\s120,00/,
  ])
    await expect.element(container).toMatchTextContent(figures)
})

test.each(['Por sucursal', 'Por día', 'Evolución'])(
  'beside an open sidebar, all figures of "%s" are visible',
  async (view) => {
    await page.viewport(654, 1200)
    const large = { bruto_liquidado: 54_609_620, neto_liquidado: 50_580_568.79, comisiones: 2_307_764.65 }
    const d = sampleSettlementsData()
    await renderScreen(
      <SettlementsWorkspace
        preview
        d={{
          ...d,
          por_sucursal: d.por_sucursal.map((row) => ({ ...row, ...large, impuestos: 1_672_751.15 })),
          por_dia: d.por_dia.map((row) => ({ ...row, ...large, impuestos: 1_672_751.15 })),
          evolucion: d.evolucion.map((row) => ({ ...row, ...large, bruto: 54_609_620, neto: 50_580_568.79 })),
        }}
      />,
    )
    await button(view).click()
    const table = () => document.querySelector('table')?.parentElement
    await expect.poll(() => (table()?.scrollWidth ?? 0) - (table()?.clientWidth ?? 0)).toBe(0)
    expect(table()?.textContent).toMatch(/50\.580\.568,79/)
    expect(table()?.textContent).toMatch(/54\.609\.620,00/)
  },
)

test('the totals of a breakdown include only the rows that match the search', async () => {
  await renderScreen(<SettlementsWorkspace d={sampleSettlementsData()} preview />)
  await button('Por sucursal').click()
  await page.getByRole('searchbox').fill('s-')
  await expect
    .poll(() => textsOf('tfoot td').join(' | '))
    .toBe('Total mostrado (2) | $ 2.000,00 | $ 60,00 | $ 40,00 | 5,00 %s/ bruto | 4 | 75 % | $ 1.900,00')
})
