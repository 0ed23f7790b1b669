import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { ProgressWidget } from './ProgressWidget.tsx'

test('an exceeded goal fills the bar and shows the percentage, and an unknown ratio has no bar', async () => {
  const renderWidget = (avance: number | null) =>
    renderScreen(<ProgressWidget d={{ valor: 1, contra: { titulo: 'Meta', valor: 1, avance } }} f={String} />)
  await renderWidget(null)
  await renderWidget(1.35)
  const bar = page.getByRole('progressbar', { name: 'Avance: Meta' })
  await expect.element(bar).toHaveAttribute('aria-valuenow', '100')
  await expect.element(bar).toHaveAttribute('aria-valuetext', '135%')
})
