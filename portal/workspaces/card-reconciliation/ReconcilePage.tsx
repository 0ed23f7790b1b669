import { useQuery } from '@tanstack/react-query'
import { useCan } from '#core/access.ts'
import { meQuery } from '#core/session.ts'
import { Card } from '#core/ui/Card.tsx'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { EmptyState, FailedState } from '#kit/loading/ScreenState.tsx'
import { BuildingLibraryIcon } from '#locale/brivokUiIcons.ts'
import { PageCanvas } from '../shared/page/PageCanvas.tsx'
import { ReconcileWorkspace } from './ReconcileWorkspace.tsx'
import { useReconcileTexts } from './texts.ts'

function TitledText({ title, hint }: { title: string; hint: string }) {
  return (
    <>
      <strong className="mb-1 block font-semibold text-card text-ink">{title}</strong>
      {hint}
    </>
  )
}

export function ReconcilePage() {
  const t = useReconcileTexts()
  const me = useQuery(meQuery)
  // `useCan` refetches the session every minute, so the page opens without a reload once the permission is granted.
  const can = useCan()
  if (me.data && can('ver_conciliacion')) return <ReconcileWorkspace />

  return (
    <PageCanvas translated icon={BuildingLibraryIcon} title={t('rec.title')} breadcrumb={t('rec.title')}>
      {me.isPending ? (
        <PageSkeleton label={t('rec.loading_page')} />
      ) : (
        <Card>
          {me.data ? (
            <EmptyState>
              <TitledText title={t('rec.no_access')} hint={t('rec.no_access_hint')} />
            </EmptyState>
          ) : (
            <FailedState
              message={<TitledText title={t('rec.access_error')} hint={t('rec.access_error_hint')} />}
              retryLabel={t('c.reintentar')}
              onRetry={me.refetch}
            />
          )}
        </Card>
      )}
    </PageCanvas>
  )
}
