/*
 * Shows the saved channels as cards and lets the user add another. Above the cards stands either a
 * picker of channel kinds or the editor for the kind picked. The cards come from the overview by
 * way of `useKeepRecordsWithOpenForms`, and each one reports back to that hook when its form opens
 * or closes, so that a refetch doesn't take away a form in use.
 */
import { useState } from 'react'
import { focusAncestorOnRemoval } from '#base/focusAncestorOnRemoval.ts'
import type { ChannelKind, ChannelsOverview } from '#core/api/channelRecords.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { channelTexts } from '#locale/texts/channels.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneGrid, PaneHeading } from '../parts/PaneCard.tsx'
import { EmptyListNote } from '../parts/smallStates.tsx'
import { useKeepRecordsWithOpenForms } from '../parts/useKeepRecordsWithOpenForms.ts'
import { ChannelRow } from './ChannelRow.tsx'
import { getChannelKindInfo, OFFERED_KINDS, translateChannelKind } from './channelKinds.ts'
import { ChannelEditor } from './editor/ChannelEditor.tsx'

function KindPicker({ onPick }: { onPick: (kind: ChannelKind) => void }) {
  const t = useTexts(channelTexts)
  return (
    <fieldset aria-label={t('ch.add')} className="grid min-w-0 @3xl:grid-cols-5 @lg:grid-cols-3 grid-cols-2 gap-2">
      {OFFERED_KINDS.map((kind) => {
        // Capitalized because JSX would read a lowercase name as an HTML element.
        const Icon = getChannelKindInfo(kind).icon
        return (
          <button
            key={kind}
            type="button"
            onClick={() => onPick(kind)}
            className="flex items-center gap-2 rounded-control border border-line p-2 text-left text-compact transition-colors hover:border-accent/50 hover:bg-soft"
          >
            <span className="grid size-7 shrink-0 place-items-center rounded-compact bg-accent-soft text-accent">
              <Icon className="size-4" />
            </span>
            {translateChannelKind(kind, t)}
          </button>
        )
      })}
    </fieldset>
  )
}

/**
 * Each row has its own error boundary, so one that fails to render leaves the others in place.
 */
export function ChannelList({ overview }: { overview: ChannelsOverview }) {
  const t = useTexts(channelTexts)
  // Undefined means that the picker shows. A kind opens its editor, and the editor's `onDone`
  // clears it again.
  const [adding, setAdding] = useState<ChannelKind>()
  // `rows` can hold more than `overview.canales`. If the only channel is deleted elsewhere while
  // its form is open, the overview is empty but `rows` still has one entry, marked `deleted`. The
  // empty-list note therefore depends on `rows`.
  const { rows, setFormOpen } = useKeepRecordsWithOpenForms(overview.canales)
  return (
    <section
      ref={focusAncestorOnRemoval}
      aria-label={t('ch.canales')}
      className="mt-2 flex flex-col gap-4 rounded-card"
    >
      <PaneHeading title={t('ch.canales')} description={t('ch.canales_hint')} />
      {adding ? (
        <ChannelEditor kind={adding} overview={overview} onDone={() => setAdding(undefined)} />
      ) : (
        <KindPicker onPick={setAdding} />
      )}
      {rows.length > 0 ? (
        <PaneGrid className="items-stretch">
          {rows.map(({ entry, deleted }) => (
            <ErrorBoundary key={entry.id}>
              <ChannelRow
                channel={entry}
                deleted={deleted}
                overview={overview}
                onFormToggle={(open) => setFormOpen(entry, open)}
              />
            </ErrorBoundary>
          ))}
        </PaneGrid>
      ) : (
        !adding && <EmptyListNote>{t('ch.no_channels_admin')}</EmptyListNote>
      )}
    </section>
  )
}
