import { useState } from 'react'
import { createSearchMatcher } from '#base/text.ts'
import type { AssistantMemory } from '#core/api/knowledgeRecords.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { memoryTexts } from '#locale/texts/memory.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneCard, PaneGrid, PaneHeading } from '../parts/PaneCard.tsx'
import { EmptyListNote } from '../parts/smallStates.tsx'
import { FormatsButton } from './formats/FormatsButton.tsx'
import { IdleItemRow } from './IdleItemRow.tsx'
import { PersonalNotes, RememberedItems, VoiceChoice } from './Notes.tsx'
import { ReceivedFiles } from './ReceivedFiles.tsx'
import { ScriptRow } from './ScriptRow.tsx'

const NEXT_TOPIC_CLASS = 'flex flex-col gap-3 border-line border-t pt-4'

function MemoryCounters({ memory }: { memory: AssistantMemory }) {
  const t = useTexts(memoryTexts)
  const counts = [
    ['notes', memory.perfil.length + memory.estilo.length],
    ['memories', memory.memorias.length],
    ['scripts', memory.scripts.length],
    ['files', memory.archivos.length],
  ] as const
  return (
    <ul className="flex flex-wrap gap-x-4 text-muted text-note">
      {counts.map(([what, count]) => (
        <li key={what}>
          <b className="font-semibold text-ink">{count}</b> {t(`mem.count_${what}`, { n: count })}
        </li>
      ))}
    </ul>
  )
}

type Props = { memory: AssistantMemory; isAdmin: boolean; onOpenFormats: () => void }

export function MemoryView({ memory, isAdmin, onOpenFormats }: Props) {
  const t = useTexts(memoryTexts)
  const [filter, setFilter] = useState('')
  const matches = createSearchMatcher(filter)
  const matchesNote = ({ texto }: { texto: string }) => matches(texto)
  const scripts = memory.scripts.filter(({ nombre, descripcion }) => matches(nombre, descripcion))

  return (
    <div className="flex flex-col gap-4">
      <div className="flex flex-wrap items-center gap-x-5 gap-y-2">
        <SearchBox
          label={t('mem.filter')}
          value={filter}
          onChange={setFilter}
          className="h-9 min-w-0 flex-1 basis-72 rounded-control"
        />
        <MemoryCounters memory={memory} />
      </div>
      <PaneGrid className="items-stretch">
        <PaneCard title={t('mem.profile')} description={t('mem.profile_hint')} className="gap-3">
          <PersonalNotes notes={memory.perfil.filter(matchesNote)} empty={t('mem.no_profile')} />
          <div className={NEXT_TOPIC_CLASS}>
            <PaneHeading title={t('mem.style')} description={t('mem.style_hint')} />
            <PersonalNotes notes={memory.estilo.filter(matchesNote)} empty={t('mem.no_style')} />
          </div>
          <div className={NEXT_TOPIC_CLASS}>
            <VoiceChoice mode={memory.voz} />
          </div>
        </PaneCard>
        <PaneCard title={t('mem.remembers')} description={t('mem.remembers_hint')} className="gap-3">
          <RememberedItems items={memory.memorias.filter(matchesNote)} />
        </PaneCard>
        <PaneCard title={t('mem.scripts')} description={t('mem.scripts_hint')} className="gap-3">
          {scripts.map((script) => (
            <ScriptRow key={script.nombre} script={script} isAdmin={isAdmin} />
          ))}
          {scripts.length === 0 && <EmptyListNote>{t('mem.no_scripts')}</EmptyListNote>}
        </PaneCard>
        <PaneCard title={t('mem.formats')} description={t('mem.formats_hint')} className="gap-3">
          {memory.formatos.length > 0 ? (
            <FormatsButton count={memory.formatos.length} onOpen={onOpenFormats} />
          ) : (
            <EmptyListNote>{t('mem.no_formats')}</EmptyListNote>
          )}
          <div className={NEXT_TOPIC_CLASS}>
            <PaneHeading title={t('mem.files')} description={t('mem.files_hint')} />
            <ReceivedFiles files={memory.archivos.filter(({ nombre }) => matches(nombre))} scripts={memory.scripts} />
          </div>
        </PaneCard>
      </PaneGrid>
      {memory.sin_uso.length > 0 && (
        <PaneCard title={t('mem.unused')} description={t('mem.unused_hint')}>
          <PaneGrid className="items-stretch gap-x-8">
            {memory.sin_uso.map((item) => (
              <IdleItemRow key={`${item.tipo}/${item.clave}`} item={item} isAdmin={isAdmin} />
            ))}
          </PaneGrid>
        </PaneCard>
      )}
    </div>
  )
}
