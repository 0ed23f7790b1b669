import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { WidgetCard } from '../WidgetCard.tsx'
import { sampleWidget } from '../widgets.fixture.ts'
import { DueDateAgenda } from './DueDateAgenda.tsx'
import { AGENDA, TIMELINE } from './dueDates.fixture.ts'

test.each([
  ['grid', 1000, /^17 .*\+3 más/],
  ['list', 360, /^17 Jun/],
])('a day of the %s opens a dialog with all its documents, in their currency', async (_, width, name) => {
  await page.viewport(1100, 900)
  const { container } = await renderScreen(
    <div style={{ width }}>
      <DueDateAgenda d={AGENDA} currency="USD" />
    </div>,
  )
  await expect.element(container).toMatchTextContent(/Vencido—sin informar.*USD\s15\.468\.600,00parcial/)
  await page.getByRole('button', { name }).click()
  const dialog = page.getByRole('dialog', { name: 'Vencimientos del 17/06/2026' })
  await expect.element(dialog).toMatchTextContent(/5 vencimientos · USD\s12\.818\.600,00 · parcial/)
  await expect.element(dialog.getByRole('listitem').nth(1)).toMatchTextContent('MetrogasF-171—Vence hoy')
  await expect.element(page.getByText('$')).not.toBeInTheDocument()
})

test('the timeline totals unpaid documents in its own currency, and its table also says that some are missing', async () => {
  const widget = sampleWidget('cronograma', 'Por cobrar', { cronograma: TIMELINE }, { moneda: 'USD' })
  const { container } = await renderScreen(<WidgetCard w={widget} preview interactiveSnapshot />)
  await expect.element(container).toMatchTextContent(/VencidoUSD\s840\.000,00Por vencerUSD\s5\.040\.000,00/)
  await page.getByRole('button', { name: 'Datos' }).click()
  await expect.element(page.getByRole('row').last()).toMatchTextContent('en disputa')
  await expect.element(container).toMatchTextContent('Se muestran 5 de 260 vencimientos.')
})
