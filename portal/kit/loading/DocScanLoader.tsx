import { classNames } from '#core/ui/classNames.ts'
import { SkeletonBlock } from './skeletonShapes.tsx'
import '../motion.css'

function SmallScannedPage({ className }: { className?: string }) {
  return (
    <span
      aria-hidden="true"
      className={classNames(
        'relative inline-flex h-4.5 w-4 shrink-0 flex-col justify-center gap-0.5 rounded-[3px] border border-quiet px-0.75',
        className,
      )}
    >
      <span className="h-px bg-quiet" />
      <span className="h-px bg-quiet" />
      <span className="h-px w-2/3 bg-quiet" />
      <span className="scan-sweep absolute inset-x-0 top-0.5 h-[1.5px] bg-accent [--reach:12px] [--turn:1.4s]" />
    </span>
  )
}

function ScannedPage() {
  return (
    <div aria-hidden="true" className="relative flex h-53.5 w-43 flex-col rounded-xl bg-surface p-4 shadow-card">
      <div className="flex items-center gap-2">
        <SkeletonBlock className="size-4.5 bg-accent/20" />
        <div className="flex-1 space-y-1">
          <SkeletonBlock className="h-1.5 w-16" />
          <SkeletonBlock className="h-1.5 w-10" />
        </div>
        <SkeletonBlock className="w-5" />
      </div>
      <div className="mt-5 space-y-2">
        <SkeletonBlock className="h-1.5" />
        <SkeletonBlock className="h-1.5 w-5/6" />
        <SkeletonBlock className="h-1.5 w-3/5" />
        <div className="grid grid-cols-3 gap-1.5 py-1">
          <SkeletonBlock className="h-5" />
          <SkeletonBlock className="h-5" />
          <SkeletonBlock className="h-5 bg-accent/15" />
        </div>
        <SkeletonBlock className="h-1.5" />
        <SkeletonBlock className="h-1.5 w-2/3" />
      </div>
      <div className="mt-auto flex items-center justify-between">
        <SkeletonBlock className="h-1.5 w-12" />
        <SkeletonBlock className="w-11 rounded-full bg-accent/30" />
      </div>
      <div className="scan-sweep absolute inset-x-2 top-3.5 h-0.5 rounded-full bg-accent shadow-[0_0_10px_var(--color-accent)] [--reach:182px] [--turn:2.1s]" />
    </div>
  )
}

type Props = { label?: string; compact?: boolean; className?: string }

/** A placeholder for a document that is being read. */
export function DocScanLoader({ label, compact = false, className }: Props) {
  if (compact) return <SmallScannedPage className={className} />
  return (
    <div role="status" className={classNames('grid place-content-center justify-items-center gap-3 p-6', className)}>
      <ScannedPage />
      {label && <p className="text-muted text-note">{label}</p>}
    </div>
  )
}
