import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { createStore, useStore } from '#base/store.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { CalendarWidget } from './CalendarWidget.tsx'
import { CobrosEstadoWidget } from './CobrosEstadoWidget.tsx'
import { EVERY_STATE, NO_PAYOUTS, PAYOUT_STATUS, sampleCalendar } from './payouts.fixture.ts'

const button = (name: string | RegExp) => page.getByRole('button', { name })
const tip = page.getByRole('tooltip')

async function showCalendar(width: number, onPick?: () => void) {
  const month = createStore(EVERY_STATE)
  const onMes = (mes: string) => month.set(mes === EVERY_STATE.mes ? EVERY_STATE : sampleCalendar({}, mes))
  const Calendar = () => <CalendarWidget d={useStore(month)} onMes={onMes} onPick={onPick} />
  await page.viewport(1100, 900)
  await renderScreen(
    <div style={{ width }}>
      <Calendar />
    </div>,
  )
}

test('a payout explains itself on hover, and a click picks its point', async () => {
  const onPick = vi.fn()
  await showCalendar(1000, onPick)
  await button(/^MercadoPago · 09\/06\/2026 · Parte acreditada · 1,3\sM$/).hover()
  await expect
    .element(tip)
    .toMatchTextContent(
      '2 liquidaciones: Encontramos la acreditación al comparar con el banco. 1 liquidación: La fecha',
    )
  await expect.element(tip).toMatchTextContent('1 sin importe en la fuente: no se suman al total')
  await button(/^MercadoPago/).click()
  expect(onPick).toHaveBeenCalledExactlyOnceWith({
    clave: 'MercadoPago · 09/06/2026',
    ref: '{"fecha":"2026-06-09","plataforma":"MercadoPago"}',
    valor: 1_284_500.5,
    cantidad: 3,
    sin_dato: 1,
  })
  await expect.element(tip).not.toBeInTheDocument()
  await expect.element(page.getByRole('gridcell', { name: /Naranja/ })).toMatchTextContent('——sin informar')
  await expect.element(button(/^Cooperativa del Oeste · .* · retenido/)).toBeVisible()
})

test('the keyboard enters the month at today, reads payouts that cannot be opened, and leaves with a single Tab', async () => {
  await showCalendar(1000)
  // A day that was completely paid, or is still to come, has nothing to check.
  await expect.poll(() => button('¿Qué falta comprobar?').elements()).toHaveLength(6)
  button(/^Sin datos del banco/)
    .element()
    .focus()
  await userEvent.keyboard('{Tab}')
  await expect.element(tip).toMatchTextContent('Paso a la Inmortalidad de Güemes')
  await userEvent.keyboard('{ArrowLeft}{ArrowLeft}')
  await expect.element(tip).toMatchTextContent('Últimos movimientos disponibles: 15/06/2026.')
  await expect.element(tip).not.toMatchTextContent('Hacé clic')

  await userEvent.keyboard('{ArrowUp}{ArrowRight}{Enter}')
  await expect.element(page.getByRole('dialog', { name: 'Martes, 9 de junio' })).toMatchTextContent('Parte acreditada')
  await userEvent.keyboard('{Escape}')
  await expect.element(button('¿Qué falta comprobar?').nth(1)).toHaveFocus()
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}')
  await expect.element(button(/^Sin datos del banco/)).toHaveFocus()
})

test('a narrow calendar is a list, and its filter stays visible in a month that lacks the state', async () => {
  await showCalendar(360)
  await expect.element(button(/^Payway.*movimientos del banco hasta el 15\/06\/2026/)).toBeVisible()
  await button('Esperando acreditación 1').first().click()
  await expect.poll(() => page.getByRole('listitem').elements()).toHaveLength(1)

  await button('Adelante').click()
  await expect.element(page.getByText('No hay cobros con este estado en el mes.')).toBeVisible()
  await expect.element(button('Esperando acreditación')).toHaveAttribute('aria-pressed', 'true')
  await button('Limpiar').click()
  await expect.element(page.getByText('No hay cobros en este mes.')).toBeVisible()
  await button('Hoy').click()
  await expect.poll(() => page.getByRole('listitem').elements()).toHaveLength(8)
})

test('the status names late platforms and payouts that are in no tile, and a group without payouts shows no amount', async () => {
  const status = await renderScreen(<CobrosEstadoWidget d={PAYOUT_STATUS} />)
  await expect.element(page.getByText('7 cobros · Payway, MercadoPago, GetNet +2 · desde el 04/06/2026')).toBeVisible()
  await expect
    .element(status.container)
    .toMatchTextContent(/\(1 cobro\)\. Cobros sin datos.*\(2 cobros\)\. 1 cobro sin importe informado\./)

  const empty = await renderScreen(<CobrosEstadoWidget d={{ ...NO_PAYOUTS, llego: { cantidad: 0, monto: 5 } }} />)
  await expect.element(empty.container).not.toMatchTextContent(/\$|No sabemos/)
  await expect.element(empty.container).toMatchTextContent(/movimientos del banco para comparar\.$/)
})
