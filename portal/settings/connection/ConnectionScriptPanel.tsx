import { useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { ScraperRecord } from '#core/api/platformRecords.ts'
import { useCurrentUser } from '#core/session.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { EmptyState, ScreenState } from '#kit/loading/ScreenState.tsx'
import { formatUtcDate } from '#locale/formatDates.ts'
import { siteTexts } from '#locale/texts/sites.ts'
import { useTexts } from '#locale/translate.ts'
import { formatRunCount, ProgramActions, ProgramCode, VersionPill } from '../parts/WrittenProgram.tsx'

function ReaderDetails({ reader }: { reader: ScraperRecord }) {
  const t = useTexts(siteTexts)
  const isAdmin = useCurrentUser()?.role === 'admin'
  const { activo, ultima_corrida: last } = reader
  return (
    <>
      <p className="text-compact text-muted">
        {t('sites.built')} {reader.entidades?.join(', ') || t('sites.built_data')}
        {t('sites.built_end')}
      </p>
      <div className="flex flex-wrap gap-1.5">
        <VersionPill version={reader.version} />
        <Pill tone={activo ? 'ok' : 'neutral'}>{t(activo ? 'sites.active' : 'sites.paused')}</Pill>
        <Pill>{formatRunCount(reader, t('sites.runs_ok'), t('sites.never'))}</Pill>
        {last && (
          <Pill tone={last.ok ? 'ok' : 'bad'}>
            {t('sites.last')} {formatUtcDate(last.fecha)}
          </Pill>
        )}
      </div>
      <ProgramCode label={t('sites.code')} code={reader.codigo} lastError={reader.ultimo_error} />
      {isAdmin && (
        <ProgramActions
          program={reader}
          labels={{
            pause: t('sites.pause'),
            activate: t('sites.activate'),
            previousVersion: t('sites.back_ver'),
            delete: t('sites.delete'),
            deleteQuestion: t('sites.delete_q'),
          }}
          update={(change) => apiClient.updateScraper(reader, change)}
          refresh={['scrapers', 'platforms']}
        />
      )}
    </>
  )
}

export function ConnectionScriptPanel({ platform }: { platform: string }) {
  const t = useTexts(siteTexts)
  // Always refetch: the number of runs changes, but the portal receives no event for that.
  const readers = useQuery({ queryKey: ['scrapers'], queryFn: () => apiClient.scrapers(), staleTime: 0 })
  return (
    <ScreenState query={readers} loading={<EmptyState>{t('sites.loading')}</EmptyState>}>
      {(list) => {
        const reader = list.find(({ plataforma }) => plataforma === platform)
        return reader ? <ReaderDetails reader={reader} /> : <EmptyState>{t('sites.not_built')}</EmptyState>
      }}
    </ScreenState>
  )
}
