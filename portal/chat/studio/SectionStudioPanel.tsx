import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useId, useState } from 'react'
import { useNavigate } from 'react-router'
import {
  dismissStudio,
  STUDIO_WIDTHS,
  type StudioState,
  setStudioWidth,
  useStudio,
  useStudioWidth,
} from '#conversations/studio.ts'
import { refetchAfterWrite } from '#core/cacheKeys.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { TopProgressBar } from '#kit/loading/TopProgressBar.tsx'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { CloseIcon, OpenExternalIcon } from '#locale/brivokUiIcons.ts'
import { studioTexts } from '#locale/texts/studio.ts'
import { useTexts } from '#locale/translate.ts'
import { PanelFrame } from '../panels/PanelFrame.tsx'
import { PanelResizer } from '../panels/PanelResizer.tsx'
import { ActivityDot } from './ActivityDot.tsx'
import type { StudioProps } from './Studio.tsx'
import { StudioActivity } from './StudioActivity.tsx'
import { type Device, StudioPreview } from './StudioPreview.tsx'
import { StudioToolbar } from './StudioToolbar.tsx'

const BusyDot = () => <ActivityDot busy />
const ReadyDot = () => <ActivityDot busy={false} />

/** Counts the reloads requested by the agent or the user. Each one refetches the section and its data. */
function usePreviewRevision({ seccionId, widgetRev }: StudioState) {
  const cache = useQueryClient()
  const [refreshes, setRefreshes] = useState(0)
  const revision = widgetRev + refreshes
  useEffect(() => {
    if (seccionId && revision) void refetchAfterWrite(cache, ['board', 'widget'])
  }, [cache, seccionId, revision])
  return { revision, refresh: () => setRefreshes(refreshes + 1) }
}

function StudioPanel({ studio, busy, onClose }: { studio: StudioState; busy: boolean; onClose: () => void }) {
  const t = useTexts(studioTexts)
  const navigate = useNavigate()
  const id = useId()
  const width = useStudioWidth()
  const [tab, setTab] = useState<'preview' | 'activity'>('preview')
  const [device, setDevice] = useState<Device>('escritorio')
  const { revision, refresh } = usePreviewRevision(studio)
  const { seccionId, widgetId, titulo, historial } = studio
  const previewing = tab === 'preview'

  const tabs = [
    { value: 'preview', label: titulo, icon: busy ? BusyDot : ReadyDot },
    { value: 'activity', label: t('studio.activity'), count: historial.length },
  ] as const

  return (
    <PanelFrame
      label={t('studio.panel')}
      onClose={onClose}
      opensAutomatically
      style={{ width }}
      className="max-w-[94vw] lg:max-w-[calc(100%-340px)] print:hidden"
    >
      <PanelResizer
        label={t('studio.resize')}
        hint={t('studio.resize_hint')}
        width={width}
        limits={STUDIO_WIDTHS}
        windowShare={0.64}
        onResize={setStudioWidth}
      />
      <div className="flex h-13 shrink-0 items-center gap-0.5 px-2.5">
        <ViewTabs label={t('studio.panel')} items={tabs} value={tab} onChange={setTab} idBase={id} />
        {seccionId && (
          <IconButton
            label={t('studio.open')}
            title={t('studio.open')}
            onClick={() => navigate(`/s/${encodeURIComponent(seccionId)}`)}
          >
            <OpenExternalIcon />
          </IconButton>
        )}
        <IconButton label={t('studio.close')} title={t('studio.close')} onClick={onClose}>
          <CloseIcon />
        </IconButton>
      </div>
      <StudioToolbar
        studio={studio}
        device={previewing ? device : undefined}
        onDevice={setDevice}
        onRefresh={previewing && (seccionId || widgetId) ? refresh : undefined}
      />
      <div id={`${id}-panel`} role="tabpanel" aria-labelledby={`${id}-tab-${tab}`} className="relative min-h-0 flex-1">
        <TopProgressBar active={busy} className="absolute inset-x-0 top-0 z-20" />
        {/* Keep the preview mounted while the other tab is open, so that its pages do not reload and lose their scroll
            position. */}
        <div inert={!previewing} className={previewing ? 'h-full' : 'invisible h-full'}>
          <StudioPreview studio={studio} busy={busy} device={device} revision={revision} />
        </div>
        {!previewing && <StudioActivity studio={studio} />}
      </div>
    </PanelFrame>
  )
}

export function SectionStudioPanel({ conversationId, streaming }: StudioProps) {
  const studio = useStudio(conversationId)
  if (!studio?.open) return null
  const busy = streaming && studio.fase !== 'listo'
  return <StudioPanel studio={studio} busy={busy} onClose={() => dismissStudio(conversationId)} />
}
