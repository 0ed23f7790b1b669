import { useQuery } from '@tanstack/react-query'
import { useCurrentUser } from '#core/session.ts'
import { ScreenState, STANDALONE_CARD } from '#kit/loading/ScreenState.tsx'
import { documentTexts } from '#locale/texts/documents.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneCard } from '../parts/PaneCard.tsx'
import { PaneRowsSkeleton } from '../parts/PaneRows.tsx'
import { AutomationsCard } from './AutomationsCard.tsx'
import { DocumentsCard } from './DocumentsCard.tsx'
import { DestinationsCard } from './destinations/DestinationsCard.tsx'
import { documentsQuery } from './documentsQuery.ts'
import { DocumentUpload } from './upload/DocumentUpload.tsx'

export function DocumentsTab() {
  const t = useTexts(documentTexts)
  const overview = useQuery(documentsQuery)
  const admin = useCurrentUser()?.role === 'admin'
  return (
    <div className="@container">
      <div className="grid @5xl:grid-cols-[5fr_9fr] grid-cols-1 gap-4">
        {/* Outside `ScreenState`, so that the upload results stay visible if the documents fail to load. */}
        <PaneCard title={t('doc.inbox')} description={t('doc.inbox_hint')} className="self-start">
          <DocumentUpload />
        </PaneCard>
        <ScreenState
          query={overview}
          loading={
            <PaneCard title={t('doc.dest')} description={t('doc.dest_hint')}>
              <PaneRowsSkeleton rows={4} label={t('doc.loading')} />
            </PaneCard>
          }
          className={STANDALONE_CARD}
        >
          {({ documentos, destinos, automatizaciones }) => (
            <>
              <div className="flex min-w-0 flex-col gap-4">
                <DestinationsCard destinations={destinos} admin={admin} />
                <AutomationsCard automations={automatizaciones} admin={admin} />
              </div>
              <DocumentsCard documents={documentos} />
            </>
          )}
        </ScreenState>
      </div>
    </div>
  )
}
