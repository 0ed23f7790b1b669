import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { TooltipHint } from './TooltipHint.tsx'

test('a tooltip opens on keyboard focus, but not if a click elsewhere moves the focus', async () => {
  const hinted = () => page.getByRole('button', { name: 'Hinted' }).element()
  await renderScreen(
    <>
      <button type="button" onClick={() => hinted().focus()}>
        Closes a dialog
      </button>
      <TooltipHint label="What it does">
        <button type="button">Hinted</button>
      </TooltipHint>
    </>,
  )
  await page.getByRole('button', { name: 'Closes a dialog' }).click()
  expect(document.activeElement).toBe(hinted())
  await expect.element(page.getByRole('tooltip')).not.toBeInTheDocument()
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}{Tab}')
  await expect.element(page.getByRole('tooltip')).toBeInTheDocument()
})
