import { useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { useOpenCreatedSection } from '#chat/screen/useOpenCreatedSection.ts'
import { StudioSidePanel, StudioToggle } from '#chat/studio/Studio.tsx'
import { useConversation } from '#conversations/conversationStore.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { PageHeading } from '#core/ui/PageHeading.tsx'
import { ClosesOnCompanyChange } from '#kit/fields/useLeaveCheck.ts'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { EmptyState, FailedState } from '#kit/loading/ScreenState.tsx'
import { AssistantSpacer } from '#kit/sections/AssistantSpacer.tsx'
import { useSection } from '#kit/sections/useSection.ts'
import { Breadcrumb } from '#kit/topbar/Breadcrumb.tsx'
import { TopBar } from '#kit/topbar/TopBar.tsx'
import { boardTexts } from '#locale/texts/board.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { SectionAssistant } from './assistant/SectionAssistant.tsx'
import { draftIdOf } from './assistant/screenMessages.ts'
import { useScreenConversation } from './assistant/useScreenConversation.ts'
import { SectionCanvas } from './page/SectionCanvas.tsx'
import { SectionOptions } from './page/SectionOptions.tsx'
import { useSectionActions } from './page/useSectionActions.ts'
import { SectionExportBar } from './transfer/SectionExportBar.tsx'

function SectionNotFound() {
  const t = useTexts(boardTexts, commonTexts)
  const navigate = useNavigate()
  return (
    <EmptyState
      className="h-full"
      action={<Button onClick={() => navigate('/', { replace: true })}>{t('c.atras')}</Button>}
    >
      <PageHeading className="mb-1 font-semibold text-card text-ink">{t('board.sin_seccion')}</PageHeading>
    </EmptyState>
  )
}

/**
 * Opens a section that the assistant creates. A separate component, so that the page does not re-render with every word
 * of an answer.
 */
function CreatedSectionOpener({ cid, draftId }: { cid: string; draftId: string }) {
  useOpenCreatedSection(cid, useConversation(cid), draftId)
  return null
}

function SectionScreen({ id }: { id: string }) {
  const t = useTexts(boardTexts)
  const found = useSection(id)
  const actions = useSectionActions()
  const section = found.state === 'found' ? found.section : undefined
  const chat = useScreenConversation(id)
  const [filtros, setFiltros] = useState<SectionFilters>()
  const live = chat.transcriptCid && { conversationId: chat.transcriptCid, streaming: chat.busy }
  const buttons = section && (
    <>
      {live && <StudioToggle {...live} />}
      {section.widgets.length > 0 && (
        <SectionExportBar
          sectionId={id}
          titulo={section.titulo}
          filtros={filtros}
          busy={chat.busy}
          onSent={chat.onSent}
        />
      )}
      <SectionOptions section={section} actions={actions} />
    </>
  )
  return (
    <>
      <TopBar actions={buttons}>
        <Breadcrumb items={section ? [t('board.sections'), section.titulo] : [t('board.sections')]} />
      </TopBar>
      <div className="flex min-h-0 flex-1 print:contents">
        {/* `SectionAssistant` leaves space for a top bar at the upper edge of its parent. So extend this element
            upwards, behind the top bar. */}
        <div className="relative -mt-13 flex min-w-0 flex-1 flex-col pt-13 print:contents">
          {/* Hide the overflow. On touch screens, the enlarged tap area of a button at the edge would let the page
              scroll sideways. */}
          <div className="@container min-h-0 flex-1 scroll-pt-32 scroll-pb-24 overflow-y-auto overflow-x-hidden bg-page px-3 pb-24 md:px-6 print:overflow-visible print:pb-0">
            <ClosesOnCompanyChange value>
              {section && <SectionCanvas section={section} actions={actions} onFilters={setFiltros} />}
            </ClosesOnCompanyChange>
            {found.state === 'loading' && (
              <div className="pt-5">
                <PageSkeleton variant="section" />
              </div>
            )}
            {found.state === 'failed' && <FailedState error={found.error} onRetry={found.retry} className="h-full" />}
            {found.state === 'missing' && <SectionNotFound />}
            <AssistantSpacer />
          </div>
          {section && <SectionAssistant storageKey={id} titulo={section.titulo} refreshesScreen {...chat} />}
        </div>
        {live && <StudioSidePanel {...live} />}
      </div>
      {section && chat.transcriptCid && <CreatedSectionOpener cid={chat.transcriptCid} draftId={draftIdOf(id)} />}
    </>
  )
}

/** The page for the route `/s/:id`. Because of the `key`, each section starts with a new state. */
export function SectionPage() {
  const { id = '' } = useParams()
  return <SectionScreen key={id} id={id} />
}
