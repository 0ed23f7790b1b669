import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { McpServersPanel } from './McpServersPanel.tsx'

test('a server that was added although the response failed counts as added', async () => {
  const servidores: unknown[] = []
  fakeServer({
    'GET /api/mcp': () => ({ servidores }),
    'GET /api/plugins': { habilitados: false, cargados: [] },
    'POST /api/mcp': () => {
      servidores.push({ id: 's', nombre: 'ERP', url: 'https://erp.example/mcp', tiene_token: false })
      return errorResponse(500)()
    },
  })
  await renderScreen(<McpServersPanel />)
  await page.getByLabelText('Nombre del servidor').fill('ERP')
  await page.getByLabelText('Dirección del servidor').fill('https://erp.example/mcp')
  await page.getByRole('button', { name: 'Agregar' }).click()
  await expect.element(page.getByText(/^Servidor agregado/)).toBeVisible()
  expect(servidores).toHaveLength(1)
})
