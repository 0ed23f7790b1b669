import { useQuery } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { BoxIcon } from '#locale/brivokUiIcons.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { FormCard } from '../forms/FormCard.tsx'
import { ProductField } from '../inventory/InventoryFields.tsx'
import { inventoryApi } from '../inventory/inventoryApi.ts'
import { STOCK_KEYS, warehousesQuery } from '../inventory/queries.ts'
import { OperationalPage } from './OperationalPage.tsx'
import { useOpenTabAndForm } from './useOpenTabAndForm.ts'
import { useWrites, type Writes } from './useWrites.ts'

function Entry({ writes }: { writes: Writes }) {
  const draft = useDraft({ productId: '' })
  const book = () =>
    inventoryApi.registrarMovimiento({ ...draft.values, tipo: 'entrada', cantidad: 1, referencia: '', notas: '' })
  return (
    <FormCard
      title="Entrada"
      writes={writes}
      name="entry"
      submitLabel="Registrar"
      onSubmit={() => writes.run('entry', book, 'Listo.')}
    >
      <ProductField label="Producto" {...draft.field('productId')} />
    </FormCard>
  )
}

function Page() {
  const view = useOpenTabAndForm<'a' | 'b'>('a')
  const writes = useWrites(STOCK_KEYS)
  const warehouses = useQuery(warehousesQuery)
  const items = [
    { value: 'a', label: 'Entradas', content: <Entry writes={writes} /> },
    { value: 'b', label: 'Otra' },
  ] as const
  const tabs = { items, value: view.tab, onChange: view.openTab, label: 'Vistas', idBase: 'page' }
  return (
    <>
      <OperationalPage icon={BoxIcon} title="Prueba" figures={[warehouses]} tabs={tabs} writes={writes} />
      <ConfirmDialogHost />
    </>
  )
}

const submit = page.getByRole('button', { name: 'Registrar' })
const product = page.getByRole('combobox', { name: 'Producto' })
const productos = Array.from({ length: 5000 }, (_, at) => ({ id: `p${at}`, sku: `SKU-${at}`, nombre: 'Caja' }))

function serve(responses: Parameters<typeof fakeServer>[0] = {}) {
  return fakeServer({
    'GET /api/inventory/depositos': { depositos: [] },
    'GET /api/inventory/productos': { productos },
    ...responses,
  })
}

test.each([
  ['a lost response', () => Promise.reject(new TypeError())],
  ['a server error', errorResponse(500)],
  ['an incomplete response', () => ({})],
])('after %s, sending again needs confirmation', async (_, response) => {
  const requests = serve({ 'POST /api/inventory/movimientos': response })
  await renderScreen(<Page />)
  await submit.click()
  await expect.element(page.getByText(/puede que ya esté hecho/)).toBeVisible()
  await submit.click()
  await page.getByRole('button', { name: 'Cancelar' }).click()
  const sent = () => requests.filter(({ method }) => method === 'POST').length
  expect(sent()).toBe(1)
  await submit.click()
  await page.getByRole('button', { name: 'Ya me fijé, seguir' }).click()
  await expect.poll(sent).toBe(2)
})

test("the server's error text is shown; the message and the draft survive a change of tab", async () => {
  const requests = serve({ 'POST /api/inventory/movimientos': errorResponse(409, 'No alcanza el stock.') })
  await renderScreen(<Page />)
  await product.click()
  await expect.element(page.getByRole('option', { name: 'SKU-0 — Caja' })).toBeVisible()
  await userEvent.keyboard('{End}')
  await expect.element(page.getByRole('option', { name: 'SKU-4999 — Caja' })).toBeVisible()
  expect(page.getByRole('option').elements().length).toBeLessThan(200)
  await userEvent.keyboard('{Enter}')
  await submit.click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('No alcanza el stock.')
  expect(requests.find(({ method }) => method === 'POST')?.body).toMatchObject({ productId: 'p4999' })

  await page.getByRole('tab', { name: 'Otra' }).click()
  await page.getByRole('button', { name: 'Cerrar error' }).click()
  await page.getByRole('tab', { name: 'Entradas' }).click()
  await expect.element(product).toHaveTextContent('SKU-4999 — Caja')
  await expect.element(submit).toBeEnabled()
})
