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
  let lastLocation: Location | undefined
  function LocationTracker() {
    const location = useLocation()
    useEffect(() => {
      lastLocation = location
    }, [location])
    return <Outlet />
  }
  const children = [
    { path: route, element },
    { path: '*', element: null },
  ]
  const router = createMemoryRouter([{ element: <LocationTracker />, children }], { initialEntries: [at] })
  const screen = await render(
    <QueryClientProvider client={cache}>
      <Tooltip.Provider>
        <RouterProvider router={router} />
      </Tooltip.Provider>
    </QueryClientProvider>,
  )
  // As in the signed-in frame. Otherwise a docked assistant would be at the bottom of the window, not of the screen.
  screen.container.style.position = 'relative'
  /** Returns the location of the rendered page. On a busy machine the router may already be at the next one. */
  const renderedLocation = () => lastLocation
  return Object.assign(screen, { router, cache, renderedLocation })
}
