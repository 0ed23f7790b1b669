import type { ComponentProps, ReactNode } from 'react'
import { useMediaQuery } from '#base/useMediaQuery.ts'
import { Card } from '#core/ui/Card.tsx'
import { LazyDialog } from '#kit/dialogs/LazyDialog.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'

const WidgetDetailDrawer = lazyComponent(() => import('../actions/WidgetDetailDrawer.tsx'), 'WidgetDetailDrawer')

type Props = ComponentProps<typeof WidgetDetailDrawer> & { children: ReactNode }

/** The records of a point. On a wide screen its chart, the children, stays beside them, and another point can be picked. */
export function PickedPoint({ children, ...drawer }: Props) {
  const hasRoom = useMediaQuery('(min-width: 1280px)')
  const chart = hasRoom && (
    <Card className="@container max-h-[calc(100dvh-48px)] w-[min(880px,100vw-808px)] overflow-y-auto border-0 px-4.5 py-4 shadow-float">
      {children}
    </Card>
  )
  return (
    <LazyDialog title={drawer.w.titulo} onClose={drawer.onClose}>
      <WidgetDetailDrawer {...drawer} chart={chart} />
    </LazyDialog>
  )
}
