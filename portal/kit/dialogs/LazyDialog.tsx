import type { ReactNode } from 'react'
import { DefaultErrorFallback, ErrorBoundary } from '../loading/ErrorBoundary.tsx'
import { PageSkeleton } from '../loading/PageSkeleton.tsx'
import { Dialog } from './Dialog.tsx'

type Props = { title: string; onClose: () => void; className?: string; children: ReactNode }

/**
 * Holds a dialog that is a `lazyComponent`. Until it has come a plain one of its size (`className`) stands there under
 * `title`, since a dialog that opens late swallows what is being typed. If it cannot be drawn, that one says so.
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
