import { useParams } from 'react-router'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { latePage } from './latePage.tsx'

function Section() {
  const { id } = useParams()
  if (id === 'rota') throw new Error('A record that cannot be drawn')
  return <h1>{id}</h1>
}

test('a section that cannot be drawn does not stand in the place of the next one', async () => {
  fakeServer()
  const Page = latePage(async () => Section)
  const { router } = await renderScreen(<Page />, { route: '/s/:id', at: '/s/rota' })
  await expect.element(page.getByRole('alert')).toBeVisible()
  await router.navigate('/s/ventas')
  await expect.element(page.getByRole('heading', { name: 'ventas' })).toBeVisible()
})
