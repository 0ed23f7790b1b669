import interfaceFont from '@fontsource-variable/manrope/files/manrope-latin-wght-normal.woff2'
import { QueryClientProvider } from '@tanstack/react-query'
import { Tooltip } from 'radix-ui'
import { preload } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { RouterProvider } from 'react-router/dom'
import { queryClient } from '#core/queryClient.ts'
import { createAppRouter } from './routes.tsx'

preload(interfaceFont, { as: 'font', type: 'font/woff2', crossOrigin: 'anonymous' })

createRoot(document.getElementById('root') as HTMLElement).render(
  <QueryClientProvider client={queryClient}>
    <Tooltip.Provider>
      <RouterProvider router={createAppRouter()} />
    </Tooltip.Provider>
  </QueryClientProvider>,
)
