import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { openWithPermissions } from '#tests/support/openWithPermissions.tsx'
import { FxRatesWidget } from './FxRatesWidget.tsx'

test("a rate is shown with all its decimals and sent as typed, but not with the date of another year, and a file's rejected rows are counted and the first ones named", async () => {
  vi.setSystemTime('2026-06-19T01:30:00Z')
  onTestFinished(() => void vi.useRealTimers())
  const errores = [1, 2, 3, 4, 5].map((fila) => ({ fila, mensaje: 'mal' }))
  const responses = [
    { guardadas: 1, errores: [] },
    { guardadas: 2, errores },
  ]
  const ultimas = [{ moneda: 'CLP', tipo: 'oficial', fecha: '2026-06-18', valor: 1.5463, fuente: 'tc.csv' }]
  const { posted } = await openWithPermissions(<FxRatesWidget d={{ ultimas }} />, ['editar_datos'], {
    'POST /api/fx-rates': () => responses.shift(),
  })
  const upload = (text: string) =>
    userEvent.upload(document.querySelector('input[type=file]') as Element, new File([text], 'tc.csv'))
  const idle = () => expect.element(page.getByRole('button', { name: 'Importar' })).toBeEnabled()

  await expect.element(page.getByText('$ 1,5463')).toBeVisible()
  await page.getByLabelText('Moneda').fill('euro')
  await page.getByLabelText('Valor en pesos').fill('1.650,5')
  const date = page.getByLabelText('Fecha', { exact: true })
  await expect.element(date).toHaveValue('18/06/2026')
  await date.fill('19/06/2027')
  await userEvent.keyboard('{Enter}')
  await expect.element(date).toBeInvalid()
  await date.fill('19/06/2026')
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByText('1 cotización guardada')).toBeVisible()
  await idle()
  await upload('Fecha;Precio\n01/06/2026;9')
  await expect.element(page.getByRole('alert')).toMatchTextContent('El archivo necesita columnas')
  await idle()
  await upload(`Fecha;Cotización;Moneda\n\n${'01/06/2026;9;USD\n'.repeat(5)}`)
  await expect
    .element(page.getByRole('alert'))
    .toHaveTextContent('2 cotizaciones guardadas · 5 con problemas: Fila 1: mal; Fila 2: mal; Fila 3: mal')
  expect(posted().map(({ body }) => body)).toEqual([
    { filas: [{ moneda: 'EUR', tipo: 'oficial', fecha: '2026-06-19', valor: '1.650,5', fuente: 'carga manual' }] },
    { filas: Array(5).fill({ moneda: 'USD', tipo: 'oficial', fecha: '01/06/2026', valor: '9', fuente: 'tc.csv' }) },
  ])
})
