/*
 * Opens the account tab in a test and hands back what a test needs to drive and check it. A fake
 * server answers the requests, with defaults that `responses` can override key by key. The tab is
 * rendered inside a settings form scope, next to the host that confirmation dialogs need in order
 * to appear.
 */
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { FormScope } from '#kit/fields/useLeaveCheck.ts'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { AccountTab } from './AccountTab.tsx'

export const ANA = {
  username: 'ana',
  name: 'Ana Paz',
  org: 'Sur',
  role: 'admin',
  empresas: [{ id: 'a', nombre: 'Sur S.A.' }],
}

/**
 * Renders the account pane for an administrator. The fake server has only empty lists, unless `responses` replaces
 * them.
 */
export async function openAccountPane(responses: Parameters<typeof fakeServer>[0], tab?: string) {
  const requests = fakeServer({
    'GET /api/auth/me': ANA,
    'GET /api/auth/2fa': { enabled: false },
    'GET /api/auth/sessions': [],
    'GET /api/auth/region': { paises: [] },
    'GET /api/auth/users': [],
    'GET /api/auth/access': { perfiles: {}, permisos: {}, usuarios: [] },
    'GET /api/auth/invites': [],
    'GET /api/conectores/auditoria': { usos: [] },
    ...responses,
  })
  const screen = await renderScreen(
    <FormScope value="settings">
      <AccountTab />
      <ConfirmDialogHost />
    </FormScope>,
  )
  // Without `tab`, the pane stays on whichever tab it opens with.
  if (tab) await screen.getByRole('tab', { name: tab }).click()
  return {
    screen,
    requests,
    button: (name: string) => screen.getByRole('button', { name }),
    // Filters the log when called, so it also covers writes made after the pane opened. Reads are
    // left out, and the bodies keep the order of the log.
    sent: () => requests.filter(({ method }) => method !== 'GET').map(({ body }) => body),
  }
}
