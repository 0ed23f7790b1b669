import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { errorResponse } from '#tests/support/fakeServer.ts'
import { ANA, openAccountPane } from '../account.fixture.tsx'

const acceso = { perfil: 'personalizado', permisos: ['conexiones'], plataformas: ['Payway'], comercios: ['Viejo'] }
const TEAM = {
  'GET /api/auth/users': [
    ANA,
    { username: 'leo', name: 'Leo', role: 'member' },
    { username: 'eva', name: '', role: 'admin', staff: true },
  ],
  'GET /api/auth/access': {
    perfiles: {
      contador: { nombre: 'Contador', permisos: ['ver_impuestos'] },
      personalizado: { nombre: '', permisos: [] },
    },
    permisos: { ver_impuestos: '', exportar: '' },
    usuarios: ['leo', 'eva'].map((username) => ({ username, acceso })),
  },
  'GET /api/platforms': [{ platform: 'Payway', nombre: 'Payway' }],
  'GET /api/aliases': {
    comercios: ['1', '2'].map((valor) => ({ valor, grupo: 'Locales' })),
    cuentas: [],
    terminales: [],
  },
}

const openTeam = (responses: Parameters<typeof openAccountPane>[0]) =>
  openAccountPane({ ...TEAM, ...responses }, 'Empresa y equipo')

test('an emptied list shows and saves "none", values no longer offered are kept, and an error keeps the edits', async () => {
  const save = vi.fn().mockImplementationOnce(errorResponse(400, 'No se guardó.'))
  const { screen, button, sent } = await openTeam({
    'GET /api/platforms': [...TEAM['GET /api/platforms'], { platform: 'mp', nombre: 'Mercado Pago' }],
    'PUT /api/auth/access/leo': save,
  })
  await button('Permisos').click()
  await button('Payway').click()
  await expect.element(screen.getByText(/no va a ver datos de bancos/)).toBeVisible()
  await expect.element(button('Viejo')).toHaveAttribute('aria-pressed', 'true')
  await button('Grupo: Locales').click()
  await screen.getByLabelText(/Descargar archivos/).click()
  expect(screen.getByRole('checkbox').all()).toHaveLength(2)

  const editor = screen.getByRole('region', { name: 'Permisos y datos que ve' })
  await editor.getByRole('button', { name: 'Guardar' }).click()
  await expect.element(editor.getByRole('alert')).toHaveTextContent('No se guardó.')
  await button('Contador').click()
  await button('Personalizado').click()
  await button('Todos').click()
  await button('Mercado Pago').click()
  await button('Sur S.A.').click()
  await editor.getByRole('button', { name: 'Guardar' }).click()
  await expect.element(button('Permisos')).toHaveFocus()
  const chosen = { permisos: ['conexiones', 'exportar'], comercios: ['Viejo', 'Locales'] }
  expect(sent()).toEqual([
    { perfil: 'personalizado', plataformas: [], empresas: null, ...chosen },
    { perfil: 'personalizado', plataformas: ['mp'], empresas: ['a'], permisos: ['ver_impuestos'], comercios: null },
  ])
})

test('the editor of the permissions leaves no gap between the members after a save', async () => {
  const { screen, button } = await openTeam({ 'PUT /api/auth/access/leo': {} })
  await expect.element(button('Permisos')).toBeVisible()
  button('Permisos').element().focus()
  await userEvent.keyboard('{Enter}')
  const editor = screen.getByRole('region', { name: 'Permisos y datos que ve' })
  await editor.getByRole('button', { name: 'Guardar' }).click()
  await expect.element(editor).not.toBeInTheDocument()
  expect(document.querySelector('li[style*=hidden]')).toBeNull()
})

test('permissions that a colleague revoked while the editor was open stay revoked, and closing it with changes asks first', async () => {
  let now: object = { ...acceso, permisos: ['conexiones', 'exportar'], plataformas: null }
  const { screen, button, sent } = await openTeam({
    'GET /api/auth/access': () => ({
      ...TEAM['GET /api/auth/access'],
      usuarios: [{ username: 'leo', acceso: now }],
    }),
    'PUT /api/auth/access/leo': {},
  })
  await button('Permisos').click()
  await screen.getByLabelText(/Ver impuestos/).click()
  await button('Permisos').click()
  await button('Cancelar').last().click()
  now = { ...acceso, permisos: ['conexiones'], plataformas: ['Payway'], empresas: ['7'] }
  const editor = screen.getByRole('region', { name: 'Permisos y datos que ve' })
  await editor.getByRole('button', { name: 'Guardar' }).click()
  await expect.poll(sent).toEqual([{ ...now, permisos: ['conexiones', 'ver_impuestos'] }])
})

test('changed permissions are saved as shown, even if a colleague has chosen a profile since', async () => {
  const picked = { ...acceso, permisos: ['exportar'] }
  const contador = { nombre: 'Contador', permisos: ['ver_impuestos', 'exportar'] }
  let now = picked
  const { screen, button, sent } = await openTeam({
    'GET /api/auth/access': () => ({
      perfiles: { contador, personalizado: { nombre: '', permisos: [] } },
      permisos: { ver_impuestos: '', ver_documentos: '', exportar: '' },
      usuarios: [{ username: 'leo', acceso: now }],
    }),
    'PUT /api/auth/access/leo': {},
  })
  await button('Permisos').click()
  await screen.getByLabelText(/Descargar archivos/).click()
  await screen.getByLabelText(/Ver documentos/).click()
  now = { ...picked, perfil: 'contador', permisos: contador.permisos }
  await screen.cache.invalidateQueries()
  await expect.element(screen.getByLabelText(/Ver impuestos/)).toBeChecked()
  await screen.getByRole('region', { name: 'Permisos y datos que ve' }).getByRole('button', { name: 'Guardar' }).click()
  await expect.poll(sent).toEqual([{ ...picked, empresas: null, permisos: ['ver_impuestos', 'ver_documentos'] }])
})

test('each row of chips is one Tab stop, and the arrow keys reach its chips', async () => {
  const { screen, button } = await openTeam({})
  await button('Permisos').click()
  await expect.element(button('Grupo: Locales')).toBeVisible()
  screen.getByRole('button', { name: 'Todas', exact: true }).element().focus()
  await userEvent.keyboard('{ArrowRight}')
  await expect.element(button('Payway')).toHaveFocus()
  await userEvent.keyboard('{Tab}')
  await expect.element(screen.getByRole('button', { name: 'Todos', exact: true })).toHaveFocus()
  await userEvent.keyboard('{ArrowLeft}')
  await expect.element(button('Viejo')).toHaveFocus()
  await userEvent.keyboard('{ArrowLeft}{Tab}')
  const editor = screen.getByRole('region', { name: 'Permisos y datos que ve' })
  await expect.element(editor.getByRole('button', { name: 'Guardar' })).toHaveFocus()
  await userEvent.keyboard('{Shift>}{Tab}{Tab}{/Shift}')
  await expect.element(button('Payway')).toHaveFocus()
})

test('members can be suspended while their permissions fail to load, and an error is shown', async () => {
  const { screen } = await openTeam({
    'GET /api/auth/access': errorResponse(500),
    'PATCH /api/auth/users/eva': errorResponse(403, 'A ella no.'),
  })
  await expect.element(screen.getByText('No pudimos cargar los permisos del equipo.')).toBeVisible()
  await expect.element(screen.getByRole('group', { name: 'Ana Paz' })).not.toBeInTheDocument()
  const actions = screen.getByRole('group', { name: 'eva' })
  await expect.element(actions.getByText('Quitar admin')).not.toBeInTheDocument()
  await actions.getByText('Suspender').click()
  await expect.element(screen.getByText('A ella no.')).toBeVisible()
})

test('a colleague who was suspended although the response failed shows as suspended, without an error', async () => {
  const leo = { username: 'leo', name: 'Leo', role: 'member', disabled: false }
  const { screen, button } = await openTeam({
    'GET /api/auth/users': () => [leo],
    'PATCH /api/auth/users/leo': ({ body }) => {
      Object.assign(leo, body)
      return errorResponse(502)()
    },
  })
  await button('Suspender').click()
  await expect.element(button('Reactivar')).toBeEnabled()
  expect(screen.getByRole('dialog').elements()).toEqual([])
  await button('Reactivar').click()
  await expect.element(button('Suspender')).toBeEnabled()
})

test('suspending a colleague whose mailbox sends the invoices warns that it still does', async () => {
  const { screen, button } = await openTeam({
    'PATCH /api/auth/users/leo': {},
    'GET /api/invoicing/mail': { account: { email: 'leo', source: 'invoicing' } },
  })
  await button('Suspender').first().click()
  await expect.element(screen.getByText(/^Leo ya no puede entrar, pero tus clientes siguen recibiendo/)).toBeVisible()
})

test('suspending a colleague whose address is in a channel warns that its messages still arrive', async () => {
  const { screen, button } = await openTeam({
    'PATCH /api/auth/users/leo': {},
    'GET /api/invoicing/mail': { account: null },
    'GET /api/channels': {
      canales: [{ id: 1, nombre: 'Resumen', activo: true, eventos: [], config: { para: ['Leo'] } }],
      informes: [],
      historial: [],
    },
  })
  await button('Suspender').first().click()
  await expect.element(screen.getByRole('dialog', { name: /^leo sigue recibiendo/ }).getByText('Resumen')).toBeVisible()
})

test('making someone an administrator needs a confirmation', async () => {
  const leo = { username: 'leo', name: 'Leo', role: 'member' }
  const { screen, button, sent } = await openTeam({
    'GET /api/auth/users': () => [leo],
    'PATCH /api/auth/users/leo': ({ body }) => Object.assign(leo, body),
  })
  await button('Hacer admin').click()
  await expect.element(screen.getByText(/^Leo va a ver y cambiar todo/)).toBeVisible()
  await button('Cancelar').click()
  await button('Hacer admin').click()
  await screen.getByRole('dialog').getByRole('button', { name: 'Hacer admin' }).click()
  await button('Quitar admin').click()
  await expect.poll(sent).toEqual([{ role: 'admin' }, { role: 'member' }])
})

test('a password link and the removal of two-step are for the chosen member, and two-step can be required for the team', async () => {
  const { screen, button, sent } = await openTeam({
    'GET /api/auth/users': [ANA, { username: 'leo', name: 'Leo', role: 'member', two_factor: true }],
    'POST /api/auth/resets': { token: 'r1' },
    'POST /api/auth/2fa/reset': {},
    'PUT /api/auth/2fa/org': {},
  })
  await button('Link clave').click()
  await expect.element(screen.getByText(`${location.origin}/reset/r1`)).toBeVisible()
  await button('Quitar dos pasos').click()
  await screen.getByRole('dialog').getByRole('button', { name: 'Quitar' }).click()
  await screen.getByRole('switch', { name: /a todo el equipo/ }).click()
  await expect.poll(sent).toEqual([{ username: 'leo' }, { username: 'leo' }, { required: true }])
})

test('the second click of a double click does not press the button that has moved under the pointer', async () => {
  const { button, sent } = await openTeam({
    'GET /api/auth/users': [{ username: 'leo', name: 'Leo', role: 'member' }],
    'PATCH /api/auth/users/leo': {},
  })
  await button('Suspender').click()
  await expect.element(button('Hacer admin')).toHaveAttribute('aria-disabled', 'false')
  button('Hacer admin')
    .element()
    .dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 2 }))
  await button('Suspender').click()
  await expect.poll(sent).toEqual([{ disabled: true }, { disabled: true }])
})

test.for([
  ['was revoked although the response failed disappears without an error', 502, 0],
  ['was used before it could be revoked shows an error and the new member', 404, 1],
] as const)('an invitation that %s', async ([, status, joined]) => {
  const open = [{ id: 'i', role: 'member' }]
  const team = [{ username: 'leo', name: 'Leo', role: 'member' }]
  const { screen, button } = await openTeam({
    'GET /api/auth/users': () => team,
    'GET /api/auth/invites': () => open,
    'DELETE /api/auth/invites/i': () => {
      if (!open.pop()) return errorResponse(404, 'Ya se usó.')()
      if (joined) team.push({ username: 'mia', name: 'Mia', role: 'member' })
      return errorResponse(status, 'Ya se usó.')()
    },
  })
  await expect.element(screen.getByText('Leo')).toBeVisible()
  await button('Anular').click()
  await expect.element(button('Anular')).not.toBeInTheDocument()
  if (joined) await expect.element(screen.getByText('Mia')).toBeVisible()
  expect(screen.getByRole('alert').elements()).toHaveLength(joined)
})

test('an invitation to one company is always for a member, and its link says so until it is revoked', async () => {
  const open: object[] = []
  const revoke = vi.fn(() => open.pop()).mockImplementationOnce(errorResponse(500, 'No se anuló.'))
  const { screen, button, sent } = await openTeam({
    'GET /api/auth/invites': () => open,
    'POST /api/auth/invites': () => ({ token: `t${open.push({ id: 'i', role: 'member' })}` }),
    'DELETE /api/auth/invites/i': revoke,
  })
  for (const [list, name] of [
    ['Rol de quien entre', 'Administrador'],
    ['Empresa', 'Sur S.A.'],
  ]) {
    await screen.getByRole('combobox', { name: list }).click()
    await screen.getByRole('option', { name }).click()
  }
  await button('Generar link de invitación').click()
  await button('Anular').click()
  await expect.element(screen.getByRole('alert')).toMatchTextContent('No se anuló.')
  const link = screen.getByText(`${location.origin}/invite/t1`)
  await expect.element(link).toBeVisible()
  await screen.getByRole('combobox', { name: 'Empresa' }).click()
  await screen.getByRole('option', { name: 'Todas las empresas' }).click()
  await expect.element(screen.getByText('Invitación de usuario · Sur S.A.')).toBeVisible()
  await button('Anular').click()
  await expect.element(link).not.toBeInTheDocument()
  expect(sent()[0]).toEqual({ role: 'member', empresas: ['a'] })
})
