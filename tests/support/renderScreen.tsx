import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { Tooltip } from 'radix-ui'
import { type ReactNode, useEffect } from 'react'
import { createMemoryRouter, type Location, Outlet, useLocation } from 'react-router'
import { RouterProvider } from 'react-router/dom'
import { render } from 'vitest-browser-react'

type Options = { at?: string; route?: string; cache?: QueryClient }

/** Renders a component inside the portal's providers, with its own cache and router. */
export async function renderScreen(element: ReactNode, options: Options = {}) {
  const { at = '/', route = '*', cache = new QueryClient({ defaultOptions: { queries: { retry: false } } }) } = options
  let drawn: Location | undefined
  function Place() {
    const location = useLocation()
    useEffect(() => {
      drawn = location
    }, [location])
    return <Outlet />
  }
  const children = [
    { path: route, element },
    { path: '*', element: null },
  ]
  const router = createMemoryRouter([{ element: <Place />, children }], { initialEntries: [at] })
  const screen = await render(
    <QueryClientProvider client={cache}>
      <Tooltip.Provider>
        <RouterProvider router={router} />
      </Tooltip.Provider>
    </QueryClientProvider>,
  )
  // As in the frame. Otherwise a docked assistant would be at the bottom of the window, not of the screen.
  screen.container.style.position = 'relative'
  /** Returns the location that is rendered. On a busy machine the router is ahead of it. */
  const drawnAt = () => drawn
  return Object.assign(screen, { router, cache, drawnAt })
}
