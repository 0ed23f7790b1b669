import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { sampleWidget } from '#widgets/widgets.fixture.ts'
import { TemplatesGallery } from './TemplatesGallery.tsx'

const card = (name: string) => page.getByRole('article', { name })

async function openGallery(responses: Record<string, object>) {
  const requests = fakeServer({
    'GET /api/auth/me': { username: 'ana', acceso: { permisos: ['ver_facturacion'] } },
    'GET /api/auth/menu-modules': { modulos: ['correo'] },
    'PUT /api/auth/menu-modules': ({ body }) => body,
    'GET /api/board': [{ id: 's', titulo: ' COMISION', widgets: [] }],
    'GET /api/templates': [{ id: 't', nombre: 'Comisión', origen: 'empresa' }],
    ...responses,
  })
  const onOpenChange = vi.fn()
  const { router } = await renderScreen(<TemplatesGallery open onOpenChange={onOpenChange} />)
  return { requests, router, onOpenChange }
}

test('if the templates cannot be loaded, the modules are still shown, and one can be added and opens', async () => {
  const { requests, router, onOpenChange } = await openGallery({ 'GET /api/templates': errorResponse(500, 'Caído.') })
  await expect.element(page.getByRole('alert')).toMatchTextContent('No pudimos cargar todas las secciones: Caído.')
  await card('Stock').getByRole('button', { name: 'Agregar' }).click()
  await expect.poll(() => router.state.location.pathname).toBe('/stock')
  expect(requests.find(({ method }) => method === 'PUT')?.body).toEqual({ modulos: ['correo', 'stock'] })
  expect(onOpenChange).toHaveBeenCalledWith(false)
})

test('a module that was already added on another device appears in the sidebar too', async () => {
  let modulos = ['correo']
  const { router } = await openGallery({ 'GET /api/auth/menu-modules': () => ({ modulos }) })
  const add = card('Stock').getByRole('button', { name: 'Agregar' })
  await expect.element(add).toBeVisible()
  modulos = ['correo', 'stock']
  await add.click()
  await expect.poll(() => router.state.location.pathname).toBe('/stock')
  await expect.element(card('Stock').getByText('En tu menú')).toBeVisible()
})

test('a member can preview a template without a request for its data, and is told why it cannot be added', async () => {
  const { requests, onOpenChange } = await openGallery({
    'GET /api/templates/t/vista-previa': { nombre: 'Comisión', widgets: [sampleWidget('kpi', 'Total', { valor: 75 })] },
    'POST /api/templates/t/install': errorResponse(403, 'No tenés permiso.'),
  })
  await expect.element(card('Comisión').getByText('En tu menú')).toBeVisible()
  const preview = card('Comisión').getByRole('button', { name: 'Vista previa', exact: true })
  await preview.click()
  await expect.element(page.getByRole('group', { name: 'Total' }).getByText(/75,00/)).toBeVisible()
  await expect.element(page.getByRole('button', { name: 'Agregar sección' })).not.toBeInTheDocument()
  expect(requests.filter(({ path }) => path.includes('/widgets/'))).toEqual([])

  await userEvent.keyboard('{Enter}')
  await expect.element(preview).toHaveFocus()
  await card('Comisión').getByRole('button', { name: 'Agregar' }).click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('No tenés permiso.')
  expect(onOpenChange).not.toHaveBeenCalled()
})

test('a section that was added despite a lost response is opened and not added again', async () => {
  let board = [{ id: 'old', titulo: 'Comisión', widgets: [] }]
  const { router } = await openGallery({
    'GET /api/board': () => board,
    'POST /api/templates/t/install'() {
      board = [...board, { id: 'new', titulo: 'Comisión', widgets: [] }]
      return errorResponse(500)()
    },
  })
  await expect.element(card('Comisión').getByText('En tu menú')).toBeVisible()
  await card('Comisión').getByRole('button', { name: 'Agregar' }).click()
  await expect.poll(() => router.state.location.pathname).toBe('/s/new')
})
