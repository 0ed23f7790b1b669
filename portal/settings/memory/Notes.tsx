// The notes that the assistant has written, and the choice whether it answers by voice.
import type { ReactNode } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { Id } from '#core/api/commonRecords.ts'
import { type MemoryEntry, type MemoryNote, VOICE_MODES, type VoiceMode } from '#core/api/knowledgeRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { memoryTexts } from '#locale/texts/memory.ts'
import { translateIfKnown, useTexts } from '#locale/translate.ts'
import { ForgettableNote } from '../parts/ForgettableNote.tsx'
import { PaneRows } from '../parts/PaneRows.tsx'
import { ScrollList } from '../parts/ScrollList.tsx'
import { SegmentChoice } from '../parts/SegmentChoice.tsx'
import { EmptyListNote } from '../parts/smallStates.tsx'

const refresh = ['memory'] as const

function Note({ note, marks, forget }: { note: MemoryNote; marks?: ReactNode; forget: (id: Id) => Promise<unknown> }) {
  const t = useTexts(memoryTexts)
  const action = useAction()
  return (
    <ForgettableNote
      text={note.texto}
      pills={marks}
      label={t('mem.forget')}
      busy={action.busy}
      onForget={() => action.run(() => forget(note.id), { refresh })}
    >
      <ActionLine error={action.error} />
    </ForgettableNote>
  )
}

export function PersonalNotes({ notes, empty }: { notes: MemoryNote[]; empty: string }) {
  if (notes.length === 0) return <EmptyListNote>{empty}</EmptyListNote>
  return (
    <PaneRows className="-my-1.5">
      {notes.map((note) => (
        <Note key={note.id} note={note} forget={apiClient.forgetProfile} />
      ))}
    </PaneRows>
  )
}

/** Shows the name of an item's kind, or its id if the portal does not know the kind yet. */
export function KindPill({ textPrefix, kind }: { textPrefix: 'mem.tipo_' | 'mem.unused_kind_'; kind: string }) {
  const name = translateIfKnown(textPrefix + kind, useTexts(memoryTexts).language)
  return <Pill tone={name ? 'accent' : 'neutral'}>{name ?? kind}</Pill>
}

export function RememberedItems({ items }: { items: MemoryEntry[] }) {
  const t = useTexts(memoryTexts)
  if (items.length === 0) return <EmptyListNote>{t('mem.no_mem')}</EmptyListNote>
  return (
    <ScrollList label={t('mem.remembers')} className="max-h-105">
      {items.map((item) => (
        <Note
          key={item.id}
          note={item}
          forget={apiClient.forget}
          marks={
            <>
              <KindPill textPrefix="mem.tipo_" kind={item.tipo} />
              {item.alcance === 'usuario' && <Pill>{t('mem.mine')}</Pill>}
            </>
          }
        />
      ))}
    </ScrollList>
  )
}

export function VoiceChoice({ mode }: { mode: VoiceMode }) {
  const t = useTexts(memoryTexts)
  const action = useAction()
  return (
    <>
      <div className="flex flex-wrap items-center justify-between gap-2">
        <h3 className="font-semibold text-card">{t('mem.voice')}</h3>
        <SegmentChoice
          label={t('mem.voice')}
          options={VOICE_MODES.map((value) => ({ value, label: t(`mem.voice_${value}`) }))}
          value={mode}
          busy={action.busy}
          onChange={(chosen) => action.run(() => apiClient.setVoz(chosen), { refresh })}
        />
      </div>
      <p className="text-muted text-note">{t('mem.voice_hint')}</p>
      <ActionLine error={action.error} />
    </>
  )
}
