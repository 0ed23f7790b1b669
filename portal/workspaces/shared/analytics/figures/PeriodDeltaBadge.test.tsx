/*
 * Checks the badge's text and color for pairs of figures, then the previous figure in the tooltip
 * that a tap opens.
 */
import type { ComponentProps } from 'react'
import { expect, test } from 'vitest'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { PeriodDeltaBadge } from './PeriodDeltaBadge.tsx'

// An empty text means that no badge is rendered. From -200 to -100, the signed change is 100 /
// 200, so +50 %; with `magnitudes` or `upIsGood: false`, 200 falls to 100, so -50 %.
test.each<[ComponentProps<typeof PeriodDeltaBadge>, string, string?]>([
  [{ previous: 0, current: 5 }, ''],
  [{ previous: 100, current: null }, ''],
  [{ previous: 100, current: 100.05 }, ''],
  [{ previous: 100, current: 100.1 }, '+0,1 %', 'ok'],
  [{ previous: 100, current: 87.54 }, '-12,5 %', 'muted'],
  [{ previous: -200, current: -100 }, '+50 %', 'ok'],
  [{ previous: -200, current: -100, magnitudes: true, worse: 'bad' }, '-50 %', 'bad'],
  [{ previous: 200, current: 100, upIsGood: false }, '-50 %', 'ok'],
  [{ previous: -200, current: -100, upIsGood: false }, '-50 %', 'ok'],
])('%o shows "%s"', async (props, text, tone) => {
  const { container } = await renderScreen(<PeriodDeltaBadge {...props} />)
  expect(container.textContent).toBe(text)
  if (tone) expect(container.querySelector('span')).toHaveClass(`text-${tone}`)
})

// Both options compare absolute values, here 2.5 with 3, but only `magnitudes` also drops the sign
// in the tooltip.
test.each([
  [{ magnitudes: true }, '2,50 %'],
  [{ upIsGood: false }, '-2,50 %'],
])('with %o, a tap shows the figure of the previous period as %s', async (options, value) => {
  const screen = await renderScreen(
    <PeriodDeltaBadge {...options} previous={-2.5} current={3} moneyFormat={false} digits={2} />,
  )
  screen.container.querySelector('button')?.click()
  await expect.element(screen.getByRole('tooltip')).toHaveTextContent(`Período anterior: ${value}`)
})
