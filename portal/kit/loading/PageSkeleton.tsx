import { kitTexts } from '#locale/texts/kit.ts'
import { useTexts } from '#locale/translate.ts'
import {
  ChartShape,
  FigureCards,
  PillRow,
  repeat,
  Skeleton,
  SkeletonBlock,
  SkeletonCard,
  TableShape,
} from './skeletonShapes.tsx'

function ShellSkeleton() {
  return (
    <div className="flex h-dvh overflow-hidden">
      {/* As wide as the sidebar, so that the page area does not move when the sidebar appears. */}
      <div className="hidden w-78 shrink-0 space-y-3 py-4 pr-4 pl-17 md:block">
        <SkeletonBlock className="mb-7 -ml-13 size-7.5 rounded-full" />
        {repeat(6, () => (
          <SkeletonBlock className="h-8 rounded-control" />
        ))}
      </div>
      <div className="@container min-w-0 flex-1 space-y-4 overflow-hidden bg-sheet p-6 md:my-2 md:mr-2 md:rounded-card md:shadow-card">
        <SkeletonBlock className="h-7 w-56" />
        <FigureCards count={3} />
        <TableShape rows={5} cols={4} />
      </div>
    </div>
  )
}

function SectionSkeleton() {
  return (
    <>
      <div className="flex items-center gap-2">
        <SkeletonBlock className="mr-auto h-7 w-56" />
        {repeat(2, () => (
          <SkeletonBlock className="h-8 w-24 rounded-compact" />
        ))}
      </div>
      <PillRow count={4} />
      <FigureCards count={3} />
      <div className="grid @3xl:grid-cols-2 gap-4">
        <SkeletonCard>
          <ChartShape />
        </SkeletonCard>
        <TableShape rows={5} cols={4} compact className="rounded-card" />
      </div>
    </>
  )
}

function ListSkeleton() {
  return (
    <>
      <SkeletonBlock className="h-6 w-48" />
      <div className="divide-y">
        {repeat(5, () => (
          <div className="flex h-15 items-center gap-4">
            <div className="min-w-0 flex-1 space-y-2">
              <SkeletonBlock className="w-52" />
              <SkeletonBlock className="h-2.5 w-80" />
            </div>
            <SkeletonBlock className="h-8 w-20 rounded-compact" />
          </div>
        ))}
      </div>
    </>
  )
}

function WorkspaceSkeleton() {
  return (
    <>
      <FigureCards count={4} />
      <SkeletonCard className="overflow-hidden p-0">
        <div className="border-b px-4 py-3">
          <PillRow count={4} search />
        </div>
        <TableShape className="rounded-none border-0" />
      </SkeletonCard>
    </>
  )
}

const SHAPES = new Map([
  ['shell', ShellSkeleton],
  ['section', SectionSkeleton],
  ['list', ListSkeleton],
])

export function PageSkeleton({ variant = 'workspace', label }: { variant?: string; label?: string }) {
  const t = useTexts(kitTexts)
  const Shape = SHAPES.get(variant) ?? WorkspaceSkeleton
  return (
    <Skeleton label={label ?? t('kit.loading_section')} className="space-y-4">
      <Shape />
    </Skeleton>
  )
}
