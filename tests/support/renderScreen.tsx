import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { Tooltip } from 'radix-ui'
import type { ReactNode } from 'react'
import { createMemoryRouter } from 'react-router'
import { RouterProvider } from 'react-router/dom'
import { render } from 'vitest-browser-react'

type Options = { at?: string; route?: string; cache?: QueryClient }

/** Draws a component under the providers of the portal, with a cache and a router of its own. */
export async function renderScreen(element: ReactNode, options: Options = {}) {
  const { at = '/', route = '*', cache = new QueryClient({ defaultOptions: { queries: { retry: false } } }) } = options
  const router = createMemoryRouter(
    [
      { path: route, element },
      { path: '*', element: null },
    ],
    { initialEntries: [at] },
  )
  const screen = await render(
    <QueryClientProvider client={cache}>
      <Tooltip.Provider>
        <RouterProvider router={router} />
      </Tooltip.Provider>
    </QueryClientProvider>,
  )
  // As in the frame: a docked assistant then stands at the screen's foot, not over whatever is at the window's.
  screen.container.style.position = 'relative'
  return Object.assign(screen, { router, cache })
}
