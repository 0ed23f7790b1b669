import { Card } from '#core/ui/Card.tsx'
import { DocScanLoader } from './DocScanLoader.tsx'
import { InfinityLoader } from './InfinityLoader.tsx'
import { PageSkeleton } from './PageSkeleton.tsx'
import { TableSkeleton } from './TableSkeleton.tsx'
import { TopProgressBar } from './TopProgressBar.tsx'
import { WidgetSkeleton } from './WidgetSkeleton.tsx'

export const LoadingBar = () => <TopProgressBar active />
export const LoadingAnimations = () => (
  <div className="flex items-center gap-6">
    <InfinityLoader className="size-8 text-accent" />
    <DocScanLoader compact />
    <DocScanLoader label="Leyendo comprobante…" />
  </div>
)
export const Table = () => <TableSkeleton rows={3} />
export const Widgets = () => (
  <div className="grid @3xl:grid-cols-3 gap-4">
    {['kpi', 'barras', 'dona', 'tabla', 'calendario', 'cierre', 'texto'].map((tipo) => (
      <Card key={tipo} className="min-w-0 p-4">
        <WidgetSkeleton tipo={tipo} />
      </Card>
    ))}
  </div>
)
export const WorkspaceWidget = () => <WidgetSkeleton tipo="ventas" />
export const WorkspacePage = () => <PageSkeleton />
export const SectionPage = () => <PageSkeleton variant="section" />
export const ListPage = () => <PageSkeleton variant="list" />
export const WholeFrame = () => <PageSkeleton variant="shell" />
