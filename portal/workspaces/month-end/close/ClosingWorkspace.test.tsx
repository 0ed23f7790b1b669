/*
 * Tests the closing workspace in a browser against a fake server: the progress, the filter of the
 * areas, and the inbox with its permissions, failures and scans. Most tests start with `open`,
 * which supplies a summary and one decision that each test can override. Checks that something is
 * absent come after an awaited check that something is present, because they look only once and
 * would otherwise pass before the data arrives.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import type { CloseSummary } from '#core/api/closeRecords.ts'
import { errorResponse, type fakeServer } from '#tests/support/fakeServer.ts'
import { openWithPermissions } from '#tests/support/openWithPermissions.tsx'
import { DECISION, SUMMARY } from '../monthEnd.fixture.ts'
import { ClosingWorkspace } from './ClosingWorkspace.tsx'

const LIST = 'GET /api/autopilot/decisions'
/**
 * The id of the decision contains a slash, which must be encoded to remain one segment of the
 * path.
 */
const ACTION = 'POST /api/autopilot/decisions/cheque%2F1/action'
const button = (name: string) => page.getByRole('button', { name, exact: true })
const area = (name: string) => page.getByRole('group', { name, exact: true })

/**
 * `responses` is spread last, so a test can replace the default list. The default permission lets
 * the user decide; pass an empty list for a user who may only read.
 */
const open = (
  responses: Parameters<typeof fakeServer>[0],
  summary?: Partial<CloseSummary>,
  permissions = ['editar_datos'],
) =>
  openWithPermissions(<ClosingWorkspace d={{ resumen_cierre: { ...SUMMARY, ...summary } }} />, permissions, {
    [LIST]: { decisiones: [DECISION] },
    ...responses,
  })

// The order is summary, inbox, readiness. A 0 in the summary counts as a value, so it wins over
// the 60 of the inbox and over readiness, and its bar still has the minimum length of 4. A null
// falls through to the 80 of the inbox, and if that is missing too, a month that is ready gives
// 100. The rows 79.5 and 80 lie on either side of a change of color.
test.each([
  [{ porcentaje_cierre: 0, listo_para_cerrar: true }, 60, '0 %', '4', 'text-bad'],
  [{ porcentaje_cierre: 79.5 }, 60, '79.5 %', '79.5', 'text-warn'],
  [{ porcentaje_cierre: null }, 80, '80 %', '80', 'text-ok'],
  [{ porcentaje_cierre: null, listo_para_cerrar: true }, undefined, '100 %', '100', 'text-ok'],
])(
  'with the summary %o and %s per cent in the inbox, the progress is %s',
  async (summary, porcentajeCierre, text, width, color) => {
    await open({ [LIST]: { decisiones: [], resumen: { porcentajeCierre } } }, summary)
    // The count appears once the decisions have loaded. Only then is it certain that the
    // percentage of the inbox had its chance to be used.
    await expect.element(button('Pendientes (0)')).toBeVisible()
    await expect.element(page.getByText(text, { exact: true })).toHaveClass(color)
    await expect.element(page.getByRole('progressbar', { name: /Avance/ })).toHaveAttribute('aria-valuenow', width)
  },
)

test('amounts of findings and decisions are displayed correctly, only portal pages are linked, and an area says if the filter hides its findings', async () => {
  const { posted } = await open({ [ACTION]: {} })
  await expect.element(page.getByText('1 bloqueo · 2 atenciones', { exact: true })).toBeVisible()
  // `\s` also matches the non-breaking space that currency formatting puts after the symbol.
  await expect.element(area('Bancos')).toMatchTextContent(/\$\s1\.500,00/)
  await expect.element(page.getByText(/^\$\s15,00$/)).toBeVisible()
  expect(area('Bancos').getByRole('link', { name: 'Ver' }).query()).toBeNull()
  await expect.element(area('Pagos').getByRole('link', { name: 'Ver' })).toHaveAttribute('href', '/compras')

  await button('Prioritario (1)').click()
  // Three different outcomes of the same filter: findings that are hidden, an area without
  // findings, and a finding that matches.
  await expect.element(area('Pagos')).toMatchTextContent('Sin hallazgos para este filtro.')
  await expect.element(area('Stock')).toMatchTextContent('Sin novedades en esta área.')
  await expect.element(area('Bancos')).toMatchTextContent('Galicia')
  await button('Resolver').click()
  await expect.poll(() => posted().map(({ body }) => body)).toEqual([{ accion: 'resolver' }])
})

test('users who may only read see the first twelve decisions with the total count, and no buttons to decide', async () => {
  // The path gives every row a link «Abrir», so that counting the links counts the rows.
  const decisiones = Array.from({ length: 15 }, (_, id) => ({ ...DECISION, id: `${id}`, ruta: '/libros' }))
  await open({ [LIST]: { decisiones } }, {}, [])
  await expect.element(button('Pendientes (15)')).toBeVisible()
  expect(page.getByRole('link', { name: 'Abrir', exact: true }).elements()).toHaveLength(12)
  expect(page.getByRole('button', { name: /Resolver|Posponer/ }).elements()).toEqual([])
})

// A failed request, a list with an invalid entry and a response without a list must all count as
// failures, not as an empty inbox.
test.each([errorResponse(500, 'Sin respuesta.'), { decisiones: [null] }, { resumen: {} }])(
  'if the decisions fail to load, the inbox does not say that there are none',
  async (bad) => {
    await open({ [LIST]: bad, 'POST /api/autopilot/scan': { decisiones: [DECISION] } })
    await expect.element(button('Volver a intentar')).toBeVisible()
    expect(page.getByText(/No hay decisiones|Pendientes \(/).elements()).toEqual([])
    // The result of a scan replaces the failed list, so the inbox recovers without a retry.
    await button('Analizar').click()
    await expect.element(button('Pendientes (1)')).toBeVisible()
  },
)

test('a failed scan shows its error, and if only the response to a decision was lost, the list shows its result', async () => {
  // The state on the fake server. It changes before the error is returned, as if the decision had
  // been stored and only the response had been lost.
  let estado = 'pendiente'
  const { posted } = await open({
    [LIST]: () => ({ decisiones: [{ ...DECISION, estado }] }),
    'POST /api/autopilot/scan': errorResponse(429, 'Ya hay un análisis en curso.'),
    [ACTION]: () => {
      estado = 'pospuesta'
      return errorResponse(500, 'Se cortó la conexión.')()
    },
  })
  await button('Posponer 3 d').click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('Se cortó la conexión.')
  // Passes only if the list is fetched again after a failed write too.
  await expect.element(button('Pospuestas (1)')).toBeVisible()
  expect(posted().map(({ body }) => body)).toEqual([{ accion: 'posponer', dias: 3 }])

  await button('Analizar').click()
  await expect.element(page.getByText('Ya hay un análisis en curso.')).toBeVisible()
})

test.each([
  [{}, 'Nada impide cerrar el mes'],
  [{ hallazgos: [{ texto: 'Una compra vencida' }] }, 'Una compra vencida'],
])('without a summary, the decisions are not requested', async (d, text) => {
  const { requests } = await openWithPermissions(<ClosingWorkspace d={d} />, [], {})
  await expect.element(page.getByText(text)).toBeVisible()
  // Permissions are not the reason that nothing is requested: the test above with an empty
  // permission list does load decisions.
  expect(requests.filter(({ path }) => path.includes('autopilot'))).toEqual([])
})
