import type { ReactNode } from 'react'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'

/** A pane as a user of that role sees it, on a server that has nothing but what the test adds. */
export async function openPane(pane: ReactNode, role: 'admin' | 'member', answers: Parameters<typeof fakeServer>[0]) {
  const requests = fakeServer({ 'GET /api/auth/me': { username: 'ana', role }, ...answers })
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
