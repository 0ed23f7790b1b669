import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { PlatformBadge } from './PlatformBadge.tsx'
import { PlatformLogo } from './PlatformTile.tsx'
import { usePlatformName } from './usePlatformName.ts'

const PLATFORMS = [
  { platform: 'NaranjaPortal', nombre: 'Naranja X Portal', kind: 'acquirer' },
  { platform: 'Naranja', nombre: 'Naranja X', kind: 'acquirer' },
  { platform: 'MercadoPago', nombre: 'Mercado Pago', kind: 'acquirer' },
  { platform: 'Correo', nombre: 'Tu casilla', kind: 'mail' },
]

const picturesIn = (element: Element) => [...element.querySelectorAll('img')].map((img) => img.getAttribute('src'))

test('a badge whose logo fails to load shows its fallback, and tries again for another platform', async () => {
  const screen = await render(<PlatformBadge platform="Galicia" fallback="GA" />)
  expect(picturesIn(screen.container)).toEqual(['/entidades/bancos/galicia.png'])

  screen.container.querySelector('img')?.dispatchEvent(new Event('error'))
  await expect.element(screen.getByText('GA')).toBeVisible()
  expect(screen.container.querySelector('[data-brand-surface]')).toBeNull()

  await screen.rerender(<PlatformBadge platform="Visa" size={12} />)
  expect(screen.container.querySelector<HTMLElement>('[data-brand-surface] img')?.offsetWidth).toBe(10)

  await screen.rerender(<PlatformBadge platform="Galicia" />)
  expect(screen.container.innerHTML).toBe('')
})

test('a platform without a logo gets the icon of its kind, an unknown one the default picture', async () => {
  const requests = fakeServer({ 'GET /api/platforms': PLATFORMS })
  const { container } = await renderScreen(
    ['Correo', 'Naranja', 'Visa', 'Otra'].map((code) => <PlatformLogo key={code} platform={code} />),
  )

  await expect.poll(() => container.querySelectorAll('svg').length).toBe(1)
  expect(picturesIn(container)).toEqual([
    '/entidades/tarjetas/naranjax.png',
    '/entidades/tarjetas/visa.png',
    '/entidades/default.png',
  ])
  expect(requests).toHaveLength(1)
})

test('codes are shown unchanged until the list has loaded, and then as names, however they are spelled', async () => {
  const ids = ['Naranja', 'mercado_pago', 'tu casilla', 'nara', 'nar']
  const list = Promise.withResolvers()
  fakeServer({ 'GET /api/platforms': () => list.promise })
  const Names = () => ids.map(usePlatformName()).join(', ')
  const { container } = await renderScreen(<Names />)
  expect(container.textContent).toBe(ids.join(', '))

  list.resolve(PLATFORMS)
  await expect.poll(() => container.textContent).toBe('Naranja X, Mercado Pago, Tu casilla, Naranja X Portal, nar')
})
