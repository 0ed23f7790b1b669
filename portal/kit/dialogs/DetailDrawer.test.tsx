import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { DetailDrawer } from './DetailDrawer.tsx'

test.each(['-$ 218.000.000,00', '-USD 123.456.789.012,34'])('on a phone %s fits on one line', async (amount) => {
  await page.viewport(390, 800)
  await render(<DetailDrawer open onOpenChange={() => {}} title="Transferencia" amount={amount} />)
  const shown = page.getByText(amount)
  const letters = document.createRange()
  letters.selectNodeContents(shown.element())
  expect(letters.getClientRects()).toHaveLength(1)
})
