import { apiClient } from '#core/api/apiClient.ts'
import type { ReaderScript } from '#core/api/knowledgeRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { CodeIcon } from '#locale/brivokUiIcons.ts'
import { formatUtcDate } from '#locale/formatDates.ts'
import { memoryTexts } from '#locale/texts/memory.ts'
import { useTexts } from '#locale/translate.ts'
import { ExpandableCard } from '../parts/ExpandableCard.tsx'
import { formatRunCount, ProgramActions, ProgramCode, VersionPill } from '../parts/WrittenProgram.tsx'

export function ScriptRow({ script, isAdmin }: { script: ReaderScript; isAdmin: boolean }) {
  const t = useTexts(memoryTexts)
  const { nombre, activo, ultimo_error } = script
  const runs = formatRunCount(script, t('mem.ok_runs'), t('mem.no_use'))
  return (
    <ExpandableCard
      icon={CodeIcon}
      active={activo}
      title={nombre}
      pills={
        <>
          <VersionPill version={script.version} />
          {script.firma && <Pill tone="accent">{t('mem.applies')}</Pill>}
          {!activo && <Pill>{t('mem.off')}</Pill>}
          {ultimo_error && <Pill tone="bad">{t('mem.last_err')}</Pill>}
        </>
      }
      lines={[script.descripcion, `${runs} · ${t('mem.updated')} ${formatUtcDate(script.updated_at)}`]}
      labels={{ show: t('mem.show_code'), hide: t('mem.hide_code') }}
      className="border-line border-t pt-3"
    >
      <ProgramCode label={t('mem.code_of', { name: nombre })} code={script.codigo} lastError={ultimo_error} />
      {isAdmin && (
        <ProgramActions
          program={script}
          labels={{
            pause: t('mem.deactivate'),
            activate: t('mem.activate'),
            previousVersion: t('mem.back_ver'),
            delete: t('mem.delete'),
          }}
          update={(change) => apiClient.updateScript(script, change)}
          refresh={['memory']}
        />
      )}
    </ExpandableCard>
  )
}
