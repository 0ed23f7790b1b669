import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { McpServersPanel } from './McpServersPanel.tsx'

test('a new token for a listed server does not count as saved if its response is lost', async () => {
  const server = { nombre: 'ERP', url: 'https://erp.example/mcp' }
  fakeServer({
    'GET /api/mcp': { servidores: [{ ...server, id: 's', tiene_token: true }] },
    'GET /api/plugins': { habilitados: false, cargados: [] },
    'POST /api/mcp': errorResponse(500),
  })
  await renderScreen(<McpServersPanel />)
  await page.getByLabelText('Nombre del servidor').fill(server.nombre)
  await page.getByLabelText('Dirección del servidor').fill(server.url)
  await page.getByLabelText('Token opcional').fill('nuevo')
  await page.getByRole('button', { name: 'Agregar' }).click()
  await expect.element(page.getByRole('alert')).toBeVisible()
  await expect.element(page.getByLabelText('Token opcional')).toHaveValue('nuevo')
})
