import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { FilterChips } from './FilterChips.tsx'

const CHIPS = ['Todas', 'Con costo', 'En cuotas', 'Campañas', 'Sin costo'].map((label) => ({ value: label, label }))
const Chips = ({ value }: { value: string }) => (
  <div style={{ width: 200 }}>
    <FilterChips label="Estado" chips={CHIPS} value={value} onChange={() => {}} />
  </div>
)

test('a chip that is selected by another control scrolls into view', async () => {
  const screen = await render(<Chips value="Todas" />)
  for (const value of ['Sin costo', 'Todas']) {
    await screen.rerender(<Chips value={value} />)
    await expect.element(screen.getByRole('button', { name: value })).toBeInViewport({ ratio: 1 })
  }
})
