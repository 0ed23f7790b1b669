import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { SignupPage } from './SignupPage.tsx'

const renderPage = (query: string) => renderScreen(<SignupPage />, { route: '/signup', at: `/signup?${query}` })
const field = (label: string) => page.getByLabelText(label, { exact: true })

test('the form sends the kind of account and the country chosen last, and never two different passwords', async () => {
  const requests = fakeServer({
    'GET /api/auth/status': { user: null, oauth: { google: true } },
    'POST /api/auth/signup': {},
  })
  await renderPage('org=Sur&email=ana@demo.test&pais=MX')
  await field('Tu nombre').fill('Ana')
  await field('Nombre de la empresa').fill('Abandonada')
  await field('País de la empresa').selectOptions('Chile')
  await expect
    .element(page.getByRole('link', { name: 'Google' }))
    .toHaveAttribute('href', '/api/auth/oauth/google/start?alta=1&pais=CL&idioma=es')
  await expect.element(page.getByRole('link', { name: 'Microsoft' })).not.toBeInTheDocument()

  await field('Para mí').click()
  await field('Contraseña').fill('una-clave')
  await field('Repite la contraseña').fill('otra-clave')
  await page.getByRole('button', { name: 'Crear cuenta' }).click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('Las contraseñas no coinciden.')

  await field('Repite la contraseña').fill('una-clave')
  await page.getByRole('button', { name: 'Crear cuenta' }).click()
  expect(requests.filter(({ method }) => method === 'POST').map(({ body }) => body)).toEqual([
    { org: '', name: 'Ana', username: 'ana@demo.test', password: 'una-clave', pais: 'CL', cuenta: 'personal' },
  ])
})

test('if the server has no sign-up, the visitor gets the form to request access, in the same language', async () => {
  fakeServer({ 'GET /api/auth/status': { user: null, signup: false } })
  const { router } = await renderPage('pais=BR')
  await expect.poll(() => router.state.location).toMatchObject({ pathname: '/solicitar-acceso', search: '?idioma=pt' })
})
