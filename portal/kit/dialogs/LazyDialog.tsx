import type { ReactNode } from 'react'
import { DefaultErrorFallback, ErrorBoundary } from '../loading/ErrorBoundary.tsx'
import { PageSkeleton } from '../loading/PageSkeleton.tsx'
import { Dialog } from './Dialog.tsx'

type Props = { title: string; onClose: () => void; className?: string; children: ReactNode }

/**
 * Shows a dialog that is a `lazyComponent`. While its code is loading, an empty dialog with the same `className` and
 * `title` appears at once: a dialog that opened later would interrupt the user's typing. If the code cannot be loaded
 * or rendered, a dialog shows the error.
 */
export function LazyDialog({ title, onClose, className, children }: Props) {
  return (
    <ErrorBoundary
      loading={
        <Dialog data-waiting="" title={title} onClose={onClose} className={className}>
          <PageSkeleton variant="list" />
        </Dialog>
      }
      fallback={(retry, error) => (
        <Dialog title={title} onClose={onClose}>
          <DefaultErrorFallback error={error} retry={retry} />
        </Dialog>
      )}
    >
      {children}
    </ErrorBoundary>
  )
}
