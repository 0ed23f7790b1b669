import type { ReactNode } from 'react'
import { ErrorBoundary, StandardFailure } from '../loading/ErrorBoundary.tsx'
import { TopProgressBar } from '../loading/TopProgressBar.tsx'
import { Dialog } from './Dialog.tsx'

/** Holds a dialog that is a `lazyComponent`. If it cannot be drawn, a plain one under `title` says so. */
export function LazyDialog({ title, onClose, children }: { title: string; onClose: () => void; children: ReactNode }) {
  return (
    <ErrorBoundary
      loading={<TopProgressBar active className="fixed inset-x-0 top-0 z-dialog" />}
      fallback={(retry, error) => (
        <Dialog title={title} onClose={onClose}>
          <StandardFailure error={error} retry={retry} />
        </Dialog>
      )}
    >
      {children}
    </ErrorBoundary>
  )
}
