import { createRoot } from 'react-dom/client'
import { ErrorBoundary } from '#kit/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/lazyComponent.tsx'

const Pane = lazyComponent(() => import('./Pane.tsx'), 'Pane')

createRoot(document.getElementById('root') as HTMLElement).render(
  <ErrorBoundary loading="Cargando…">
    <Pane />
  </ErrorBoundary>,
)
