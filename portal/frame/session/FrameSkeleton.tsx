import { useLastTheme } from '#core/theme/useLastTheme.ts'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'

export function FrameSkeleton() {
  useLastTheme()
  return <PageSkeleton variant="shell" />
}
