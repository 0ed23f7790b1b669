/*
 * Calls the last-theme hook from the layout that stands in for the frame.
 */
import { useApplyLastTheme } from '#core/theme/useApplyLastTheme.ts'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'

export function FrameSkeleton() {
  useApplyLastTheme()
  return <PageSkeleton variant="shell" />
}
