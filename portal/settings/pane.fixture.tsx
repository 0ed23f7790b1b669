import type { ReactNode } from 'react'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'

/** Renders a settings pane for a user with `role`. The fake server has only the responses that the test adds. */
export async function openPane(pane: ReactNode, role: 'admin' | 'member', responses: Parameters<typeof fakeServer>[0]) {
  const requests = fakeServer({ 'GET /api/auth/me': { username: 'ana', role }, ...responses })
  const screen = await renderScreen(
    <>
      {pane}
      <ConfirmDialogHost />
    </>,
  )
  return {
    screen,
    requests,
    button: (name: string) => screen.getByRole('button', { name, exact: true }),
    writes: () => requests.filter(({ method }) => method !== 'GET').map(({ path, body }) => [path, body]),
  }
}
