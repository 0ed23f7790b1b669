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
  // Show a docked assistant at the bottom of the screen, as in the portal, instead of at the bottom of the window.
  screen.container.style.position = 'relative'
  /** Returns the location that is rendered. On a busy machine, the router may already be at the next location. */
  const renderedLocation = () => lastLocation
  return Object.assign(screen, { router, cache, renderedLocation })
}
