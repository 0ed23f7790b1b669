import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { markWelcomeSeen, welcomeSeen } from '#core/welcomeFlag.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { Introductions } from './Introductions.tsx'

const button = (name: string) => page.getByRole('button', { name })
const announce = (...announcements: object[]) => ({ 'GET /api/announcements': { announcements } })

test('the tour is shown once, and after it the announcements, one at a time', async () => {
  fakeServer({
    ...announce(
      { id: 'a', title: 'Primero', label: 'Ir', href: '//evil.test' },
      { id: 'b', title: 'Segundo', label: 'Ir', href: '/libros' },
    ),
    'POST /api/announcements/a/read': {},
    'POST /api/announcements/b/read': {},
  })
  const { router } = await renderScreen(<Introductions userKey="ana" />)
  await button('Siguiente').click()
  await expect.element(page.getByRole('dialog')).toMatchTextContent('Conocé BRIVOK · 2/6')
  await userEvent.keyboard('{Escape}')
  expect([welcomeSeen('ana'), welcomeSeen('luis')]).toEqual([true, false])

  await expect.element(page.getByRole('dialog', { name: 'Primero' })).toBeVisible()
  expect(button('Ir').query()).toBeNull()
  await button('Entendido').click()
  await button('Ir').click()
  await expect.poll(() => router.state.location.pathname).toBe('/libros')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

test('an announcement closes even if marking it as read fails, which the user can retry', async () => {
  markWelcomeSeen('ana')
  const mark = vi.fn().mockImplementationOnce(errorResponse(500))
  fakeServer({ ...announce({ id: 'a', title: 'Primero' }), 'POST /api/announcements/a/read': mark })
  await renderScreen(<Introductions userKey="ana" />)
  await button('Cerrar anuncio').click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('No pudimos guardar que lo viste. Probá de nuevo.')
  await button('Probá de nuevo.').click()
  await expect.poll(() => mark.mock.calls.length).toBe(2)
  expect(page.getByRole('alert').query()).toBeNull()
})

test('the desktop program opens a page of the web site outside itself', async () => {
  markWelcomeSeen('ana')
  vi.stubGlobal('brivokDesktop', {})
  const opened = vi.spyOn(window, 'open').mockReturnValue(null)
  fakeServer(announce({ id: 'a', title: 'Bancos', label: 'Ver', href: '/conexiones/' }))
  await renderScreen(<Introductions userKey="ana" />)
  await button('Ver').click()
  expect(opened.mock.calls[0]?.[0]).toBe(`${location.origin}/conexiones/`)
})
