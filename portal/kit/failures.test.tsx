import { useQuery } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { ActionLine } from './actions/ActionLine.tsx'
import { useAction } from './actions/useAction.ts'
import { DetailField } from './dialogs/DetailDrawer.tsx'
import { Dialog } from './dialogs/Dialog.tsx'
import { downloadFile } from './download.ts'
import { ErrorBoundary } from './loading/ErrorBoundary.tsx'
import { ScreenState } from './loading/ScreenState.tsx'

const alert = page.getByRole('alert')
const retry = page.getByRole('button', { name: 'Volver a intentar' })

test('a failed request shows an error, never an empty list', async () => {
  let response = Promise.withResolvers<string[]>()
  function Pending() {
    const query = useQuery({ queryKey: ['requests'], queryFn: () => response.promise })
    return (
      <ScreenState query={query} empty="Nada pendiente.">
        {(rows) => rows.join()}
      </ScreenState>
    )
  }
  const { cache } = await renderScreen(<Pending />)
  await expect.element(page.getByRole('status')).toHaveTextContent('Cargando tabla…')
  response.resolve([])
  await expect.element(page.getByRole('status')).toHaveTextContent('Nada pendiente.')

  response = Promise.withResolvers()
  void cache.invalidateQueries()
  response.reject(new Error('Sin conexión.'))
  await expect.element(alert.getByText('Sin conexión.')).toBeVisible()
  response = Promise.withResolvers()
  await retry.click()
  await expect.element(page.getByRole('status')).toHaveTextContent('Cargando tabla…')
  response.resolve(['Factura 204'])
  await expect.element(page.getByText('Factura 204')).toBeVisible()
})

test('with keepsData, the error of a list that never loaded stays visible while it is refetched', async () => {
  let response = Promise.withResolvers<string[]>()
  function List() {
    const query = useQuery({ queryKey: ['requests'], queryFn: () => response.promise })
    return (
      <div aria-busy={query.isFetching}>
        <ScreenState query={query} keepsData>
          {(rows) => rows.join()}
        </ScreenState>
      </div>
    )
  }
  const { cache, container } = await renderScreen(<List />)
  response.reject(new Error('Sin conexión.'))
  await expect.element(alert).toHaveTextContent('Sin conexión.Volver a intentar')
  const shown = alert.element()
  response = Promise.withResolvers()
  const poll = cache.invalidateQueries()
  await expect.poll(() => container.querySelector('[aria-busy=true]')).not.toBe(null)
  response.reject(new Error('Todavía sin conexión.'))
  await poll
  await expect.element(alert).toHaveTextContent('Todavía sin conexión.Volver a intentar')
  expect(alert.element()).toBe(shown)

  response = Promise.withResolvers()
  await retry.click()
  await expect.element(page.getByRole('status')).toHaveTextContent('Cargando tabla…')
  response.resolve(['Factura 204'])
  await expect.element(page.getByText('Factura 204')).toBeVisible()
})

test('a failed refetch hides the data, and a retry brings it back with the text that was being typed', async () => {
  let response: () => unknown = () => 'Factura 204'
  function Invoice() {
    const query = useQuery({ queryKey: ['request'], queryFn: () => response() })
    return (
      <ScreenState query={query}>
        {() => (
          <section>
            <Dialog title="Cobrar" onClose={() => {}}>
              <input aria-label="Nota" />
            </Dialog>
          </section>
        )}
      </ScreenState>
    )
  }
  const { cache } = await renderScreen(<Invoice />)
  await page.getByRole('textbox').fill('Pagó la mitad')
  response = () => Promise.reject(new Error('Sin conexión.'))
  await cache.invalidateQueries()
  await expect.element(page.getByLabelText('Nota')).not.toBeVisible()
  response = () => 'Factura 204'
  await retry.click()
  await expect.element(page.getByRole('textbox')).toHaveValue('Pagó la mitad')
})

test('after an outage one retry refetches every card, and the focus stays in the card of that retry button', async () => {
  let response: () => unknown = () => Promise.reject(new Error('Sin conexión.'))
  function Card({ name }: { name: string }) {
    const query = useQuery({ queryKey: ['widget', name], queryFn: () => response() })
    return (
      <section aria-label={name}>
        <ScreenState query={query}>{() => `${name} al día`}</ScreenState>
      </section>
    )
  }
  await renderScreen(['Ventas', 'Cobros'].map((name) => <Card key={name} name={name} />))
  await expect.element(retry.nth(1)).toBeVisible()
  response = () => 1
  retry.nth(1).element().focus()
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByText('Ventas al día')).toBeVisible()
  await expect.element(page.getByRole('region', { name: 'Cobros' })).toHaveFocus()
})

test('a record that cannot be rendered breaks only its own card, until a retry or another record', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const broken = new Set(['a', 'b'])
  function Card({ id }: { id: string }) {
    if (broken.has(id)) throw new Error('bad record')
    return `Tarjeta ${id}`
  }
  const board = (id: string) => (
    <ErrorBoundary resetKey={id}>
      <Card id={id} />
    </ErrorBoundary>
  )
  const screen = await render(board('a'))
  broken.delete('a')
  await retry.click()
  await expect.element(page.getByText('Tarjeta a')).toBeVisible()
  await screen.rerender(board('b'))
  await expect.element(alert).toBeVisible()
  await screen.rerender(board('c'))
  await expect.element(page.getByText('Tarjeta c')).toBeVisible()
})

test('a rejected download shows its error and saves no file, and a double click sends one request', async () => {
  const response = Promise.withResolvers<Response>()
  const disposition = `attachment; filename="ano.csv"; filename*=UTF-8''a%C3%B1o.csv`
  const responses = [new Response('1;2', { headers: { 'content-disposition': disposition } }), response.promise]
  const requests = fakeServer({ 'GET /api/export': () => responses.pop() })
  const save = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  function Export() {
    const action = useAction()
    return (
      <>
        <button type="button" onClick={() => action.run(() => downloadFile('/api/export'), { notice: 'Descargado.' })}>
          Exportar
        </button>
        <ActionLine {...action} />
      </>
    )
  }
  await render(<Export />)
  await page.getByText('Exportar').dblClick()
  response.resolve(errorResponse(403, 'No podés exportar.')())
  await expect.element(alert).toHaveTextContent('No podés exportar.')
  expect([requests.length, save.mock.calls.length]).toEqual([1, 0])

  await page.getByText('Exportar').click()
  await expect.element(page.getByRole('status')).toHaveTextContent('Descargado.')
  expect(save.mock.contexts).toMatchObject([{ download: 'año.csv' }])
  await expect(downloadFile('https://elsewhere.example/api/export')).rejects.toThrow('No pudimos descargar')
})

test('a write refetches its queries, even if it fails after the server has done the work', async () => {
  let balance = 300
  const pay = async () => {
    balance -= 100
    if (balance < 200) throw new Error('Se cortó la conexión.')
  }
  function Pay() {
    const action = useAction()
    const { data } = useQuery({ queryKey: ['widget', 7], queryFn: () => balance })
    return (
      <button type="button" disabled={action.busy} onClick={() => action.run(pay, { refresh: ['widget'] })}>
        Saldo {data}
      </button>
    )
  }
  await renderScreen(<Pay />)
  await page.getByText('Saldo 300').click()
  await page.getByText('Saldo 200').click()
  await expect.element(page.getByText('Saldo 100')).toBeEnabled()
})

test('the check mark appears only after copying has worked, a failure is shown, and a formula is copied as text', async () => {
  const write = vi.spyOn(navigator.clipboard, 'writeText').mockRejectedValueOnce(new Error()).mockResolvedValue()
  await render(<DetailField label="Referencia" value="=IMAGE(B2)" copyValue="=IMAGE(B2)" />)
  const copy = page.getByRole('button', { name: 'Copiar referencia' })
  // Both messages disappear after a moment, and a real click may take longer than that.
  const press = () => (copy.element() as HTMLElement).click()
  press()
  await expect.element(alert).toHaveTextContent('No se pudo copiar.')
  press()
  await expect.element(copy).toHaveAttribute('title', 'Copiado')
  expect(write).toHaveBeenLastCalledWith('\u200B=IMAGE(B2)')
})
