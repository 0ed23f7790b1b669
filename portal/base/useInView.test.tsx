import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { useInView } from './useInView.ts'

function Watched({ name, below }: { name: string; below: number }) {
  const [ref, near] = useInView()
  return (
    <p ref={ref} style={{ marginTop: below }}>
      {name} {near ? 'near' : 'far'}
    </p>
  )
}

test('an element just outside the visible area counts as near, also inside a clipped container', async () => {
  await renderScreen(
    <div style={{ overflow: 'clip' }}>
      <div style={{ height: 200, overflowY: 'auto' }}>
        <Watched name="next" below={300} />
        <Watched name="last" below={900} />
      </div>
    </div>,
  )
  await expect.element(page.getByText('next near')).toBeInTheDocument()
  await expect.element(page.getByText('last far')).toBeInTheDocument()
})
