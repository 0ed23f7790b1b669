/*
 * Runs the whole rail in a browser against a fake server whose menu and board live in one object.
 * `openRail` renders the rail, waits for the data and returns that object, which the tests change
 * to get slow, rejected or outdated answers. The helpers act as a user does, with keys, clicks and
 * drags, and the tests then compare the visible titles with what the server has stored.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { MenuModules, UserAccess } from '#core/api/sessionRecords.ts'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { SectionsRail } from './SectionsRail.tsx'

/**
 * The titles come in document order, so comparing them also checks the order of the rows.
 */
const titles = () => [...document.querySelectorAll('[data-section-row] a')].map(({ textContent }) => textContent)
const dragHandle = (title: string) => page.getByRole('button', { name: `Cambiar el orden de «${title}»` })

type Rail = { acceso?: UserAccess; at?: string; compact?: boolean; menu?: MenuModules }

/**
 * `s:gone` matches no item and is ignored. Correo and IVA are missing from `orden` and follow at
 * the end, modules first, which gives Ventas, Stock, Correo, IVA.
 */
const MENU = { modulos: ['correo', 'stock'], orden: ['s:gone', 's:ventas', 'm:stock'] }

/**
 * The menu is copied because a save writes into it with `Object.assign`. Without the copy, one
 * test's order would leak into the next.
 */
async function openRail({ acceso, at, compact, menu = { ...MENU } }: Rail = {}) {
  const server = {
    menu,
    board: [
      { id: 'ventas', titulo: 'Ventas' },
      { id: 'iva', titulo: 'IVA' },
      { id: 'x', titulo: 'Borrador', canvas: true },
    ],
    // Runs before each save. A returned `Response` is sent instead of saving; `undefined` lets the
    // save go through.
    beforeSave: async (): Promise<Response | undefined> => undefined,
    afterDeletion: 200,
  }
  // The functions read `server` at each request, so later changes to it take effect. `splice`
  // returns an array, which is truthy, so the deletion removes IVA and still answers with the
  // chosen status.
  const requests = fakeServer({
    'GET /api/auth/me': { username: 'ana', acceso },
    'GET /api/board': () => server.board,
    'DELETE /api/sections/iva': () => server.board.splice(1, 1) && new Response('{}', { status: server.afterDeletion }),
    'GET /api/auth/menu-modules': () => server.menu,
    'PUT /api/auth/menu-modules': async ({ body }) => (await server.beforeSave()) ?? Object.assign(server.menu, body),
  })
  const screen = await renderScreen(
    <>
      <SectionsRail mobile={!compact} />
      <ConfirmDialogHost />
    </>,
    { at },
  )
  // IVA appears only once both the modules and the board have loaded. The icon link has the same
  // accessible name, so this works in both forms.
  await expect.element(page.getByRole('link', { name: 'IVA' })).toBeInTheDocument()
  // Counts every PUT to the menu, removals of modules included.
  return { ...screen, server, saves: () => requests.filter(({ method }) => method === 'PUT').length }
}

/**
 * Focuses the grip without a pointer press, so no drag can start.
 */
async function press(title: string, ...keys: string[]) {
  dragHandle(title).element().focus()
  await userEvent.keyboard(keys.map((key) => `{${key}}`).join(''))
}

async function remove(title: string) {
  await page.getByRole('button', { name: `Opciones de ${title}` }).click()
  await page.getByRole('menuitem').click()
  await page.getByRole('dialog').getByText('Confirmar').click()
}

test('a member sees only permitted modules, in the saved order, and cannot delete sections', async () => {
  await openRail({ acceso: { permisos: ['ver_facturacion'] } })
  await expect.poll(titles).toEqual(['Ventas', 'Stock', 'IVA'])
  // Three rows are shown, but only Stock, the module, has an options button.
  expect(page.getByRole('button', { name: /Opciones de/ }).elements()).toHaveLength(1)
})

test('moves by keyboard are shown at once, and a slow save undoes neither them nor a removal', async () => {
  const { server, saves } = await openRail()
  // Holds back the answers to all saves until the test resolves it.
  const slow = Promise.withResolvers<undefined>()
  server.beforeSave = () => slow.promise
  // From Ventas, Stock, Correo, IVA, the key End changes nothing, Home puts IVA first, ArrowUp
  // changes nothing and ArrowDown puts it second.
  await press('IVA', 'End', 'Home', 'ArrowUp', 'ArrowDown')
  expect(titles()).toEqual(['Ventas', 'IVA', 'Stock', 'Correo'])
  await expect.element(page.getByText('«IVA» quedó en el puesto 2 de 4.')).toBeInTheDocument()
  await remove('Correo')
  await remove('Stock')
  slow.resolve(undefined)
  // The removed modules keep their places in `orden`, while `s:gone` is dropped, because a saved
  // order is built from the items shown.
  await expect.poll(() => server.menu).toEqual({ modulos: [], orden: ['s:ventas', 's:iva', 'm:stock', 'm:correo'] })
  // Two of the four keys changed the order, and the two removals make four saves.
  expect(saves()).toBe(4)
  await expect.poll(titles).toEqual(['Ventas', 'IVA'])
})

test('a module that the user has removed in another tab stays removed', async () => {
  const { server } = await openRail()
  // The rail still believes that Correo is enabled. A removal based on its own list would write
  // Correo back.
  server.menu = { modulos: ['stock'] }
  await remove('Stock')
  await expect.poll(() => server.menu.modulos).toEqual([])
})

test('a menu without lists counts as empty, and keeps what is saved to it', async () => {
  const { server } = await openRail({ menu: {} })
  // The answer has no lists and nothing is stored, so the new order must come from what was sent.
  server.beforeSave = async () => Response.json({})
  await press('Ventas', 'End')
  await expect.poll(titles).toEqual(['IVA', 'Ventas'])
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument()
})

test('in the list of icons, Alt and an arrow key move a section', async () => {
  const { server } = await openRail({ compact: true })
  page.getByRole('link', { name: 'IVA' }).element().focus()
  // The plain ArrowUp only moves the focus from IVA to Correo. With Alt, Home then puts Correo
  // first and ArrowDown puts it second.
  await userEvent.keyboard('{ArrowUp}{Alt>}{Home}{ArrowDown}{/Alt}')
  await expect.poll(() => server.menu.orden).toEqual(['s:ventas', 'm:correo', 'm:stock', 's:iva'])
})

test('an order that the server rejects is undone and the error is shown', async () => {
  const { server } = await openRail()
  server.beforeSave = async () => errorResponse(409, 'El menú cambió.')()
  await press('Ventas', 'End')
  await expect.element(page.getByRole('alert')).toHaveTextContent('El menú cambió.')
  expect(titles()).toEqual(['Ventas', 'Stock', 'Correo', 'IVA'])
})

test('dragging reorders and never opens the link; a movement of three pixels is a click', async () => {
  const { server, router, saves } = await openRail()
  const link = (name: string) => page.getByRole('link', { name })
  const from = { sourcePosition: { x: 20, y: 10 } }
  // The drop point is below the middle of Correo's row, so Ventas lands after it.
  await userEvent.dragAndDrop(link('Ventas'), link('Correo'), { ...from, targetPosition: { x: 20, y: 35 } })
  await expect.poll(() => server.menu.orden).toEqual(['m:stock', 'm:correo', 's:ventas', 's:iva'])
  // Four pixels reach the drag threshold. The order stays the same, so nothing is saved, and the
  // click after the release must not open the link.
  await userEvent.dragAndDrop(link('IVA'), link('IVA'), { ...from, targetPosition: { x: 24, y: 10 } })
  expect([router.state.location.pathname, saves(), document.body.style.cursor]).toEqual(['/', 1, ''])
  await userEvent.dragAndDrop(link('IVA'), link('IVA'), { ...from, targetPosition: { x: 23, y: 10 } })
  await expect.poll(() => router.state.location.pathname).toBe('/s/iva')
})

test('only a section that is added later is marked as new, until it is opened', async () => {
  const { server, cache } = await openRail()
  server.board.push({ id: 'caja', titulo: 'Caja' })
  await cache.invalidateQueries({ queryKey: ['board'] })
  // `textContent` joins the title and the mark without a space, unlike the accessible name used
  // below.
  await expect.poll(titles).toEqual(['Ventas', 'Stock', 'Correo', 'IVA', 'CajaNueva'])
  await page.getByRole('link', { name: 'Caja Nueva' }).click()
  await expect.poll(titles).toContain('Caja')
})

// `[call]` comes last in the object and so replaces the working answer of one request.
test.for([
  ['GET /api/board', 'Correo'],
  ['GET /api/auth/menu-modules', 'IVA'],
] as const)('while %s fails, the rest is shown', async ([call, rest]) => {
  fakeServer({
    'GET /api/auth/me': { username: 'ana' },
    'GET /api/board': [{ id: 'iva', titulo: 'IVA' }],
    'GET /api/auth/menu-modules': { modulos: ['correo'] },
    [call]: errorResponse(500),
  })
  await renderScreen(<SectionsRail mobile />)
  await expect.poll(titles).toEqual([rest])
})

test.for([200, 500])(
  'deleting the open section leads to the start page, even if the response is %i',
  async (status) => {
    const { router, server } = await openRail({ at: '/s/iva' })
    // The fake server has removed IVA even when it answers 500, so the rail must drop the row in
    // both cases.
    server.afterDeletion = status
    await remove('IVA')
    await expect.poll(titles).toEqual(['Ventas', 'Stock', 'Correo'])
    expect(router.state.location.pathname).toBe('/')
  },
)

test('the open section is visible, however long the list is', async () => {
  // So low a window cannot show all the rows, and IVA is the last one.
  await page.viewport(400, 120)
  await openRail({ at: '/s/iva' })
  await expect.element(page.getByRole('link', { name: 'IVA' })).toBeInViewport({ ratio: 1 })
})
