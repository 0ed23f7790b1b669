import type { ReactNode } from 'react'
import type { StudioState } from '#conversations/studio.ts'
import { safeImageSource } from '#core/safeUrls.ts'
import { classNames } from '#core/ui/classNames.ts'
import { useSection } from '#kit/sections/useSection.ts'
import { ComputerIcon } from '#locale/brivokUiIcons.ts'
import { VistaFrame } from '#widgets/views/VistaFrame.tsx'
import { ActivityDot } from './ActivityDot.tsx'
import { SectionPreview } from './SectionPreview.tsx'

export type Device = 'escritorio' | 'movil'

type Props = { studio: StudioState; busy: boolean; device: Device; revision: number }

/** The preview while there is no section yet: a picture, a single widget, or the current step. */
function DraftPreview({ studio: { widgetId, captura, titulo, accion }, device, revision }: Props) {
  const picture = [captura?.[device], captura?.escritorio, captura?.movil].map(safeImageSource).find(Boolean)
  if (picture) return <img src={picture} alt={titulo} className="w-full animate-fade-in rounded-card shadow-card" />
  if (widgetId) return <VistaFrame key={widgetId} id={widgetId} title={titulo} rev={revision} />
  return (
    <div className="wrap-anywhere grid min-h-70 content-center justify-items-center gap-1 rounded-card border border-ink/15 border-dashed p-6 text-center">
      <ComputerIcon className="mb-2 size-7 text-muted" />
      <p className="font-semibold text-card">{titulo}</p>
      <p className="text-compact text-muted">{accion}</p>
    </div>
  )
}

function SectionOrDraft({ id, revision, draft }: { id: string; revision: number; draft: ReactNode }) {
  const found = useSection(id)
  if (found.state !== 'found' || !found.section.widgets.length) return draft
  return <SectionPreview key={id} widgets={found.section.widgets} revision={revision} />
}

export function StudioPreview(props: Props) {
  const { studio, busy, device, revision } = props
  const draft = <DraftPreview {...props} />
  return (
    <>
      <div className="isolate h-full scroll-pt-6 scroll-pb-16 overflow-y-auto bg-page p-4 pb-16 [scrollbar-gutter:stable]">
        <div className={classNames('mx-auto', device === 'movil' && 'max-w-99')}>
          {studio.seccionId ? <SectionOrDraft id={studio.seccionId} revision={revision} draft={draft} /> : draft}
        </div>
      </div>
      {/* Floats, so that the preview does not move when the work begins or ends. */}
      <div role="status" className="pointer-events-none absolute inset-x-4 bottom-4 flex justify-center">
        {busy && (
          <p className="flex min-w-0 items-center gap-2 rounded-full bg-surface px-3.5 py-2 text-note shadow-float">
            <ActivityDot busy />
            <span className="truncate">{studio.accion}</span>
          </p>
        )}
      </div>
    </>
  )
}
