/*
 * Shows the facts about one connection: whether it is connected, what data it brings, how its last
 * run went and that it only reads. Most of it comes from the `connector` prop, while the last run
 * is looked up in the shared jobs query.
 */
import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import type { Platform } from '#core/api/platformRecords.ts'
import { jobsQuery } from '#core/queries.ts'
import { JobStatusPill, Pill } from '#core/ui/Pill.tsx'
import { commonTexts } from '#locale/texts/common.ts'
import { composerTexts } from '#locale/texts/composer.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { settingsTexts } from '#locale/texts/settings.ts'
import { useTexts } from '#locale/translate.ts'
import { FACTS_CLASS } from '../parts/DetailView.tsx'

/**
 * The title row has a minimum height, so facts with and without a badge line up.
 */
function Fact({ title, badge, children }: { title: string; badge?: ReactNode; children: ReactNode }) {
  return (
    <div className="py-3">
      <dt className="flex min-h-5.5 items-center justify-between gap-2 font-semibold">
        {title}
        {badge}
      </dt>
      <dd className="wrap-anywhere mt-0.5 text-muted text-note">{children}</dd>
    </div>
  )
}

function LastRun({ platform }: { platform: string }) {
  const t = useTexts(commonTexts, connectionTexts)
  const jobs = useQuery(jobsQuery)
  // Takes the first match, so it relies on the jobs being listed from newest to oldest.
  const last = jobs.data?.find((job) => job.platform === platform)
  // Used only if no run was found. It tells a failed fetch and a pending one apart from a platform
  // that has never run, so "never" appears only once the jobs have loaded.
  const none = jobs.isError ? 'conn.runs_unread' : jobs.isPending ? 'c.cargando' : 'conn.never'
  return (
    <Fact title={t('conn.last')} badge={last && <JobStatusPill status={last.status} lang={t.language} />}>
      {last ? last.error || last.message : t(none)}
    </Fact>
  )
}

export function ConnectionFacts({ connector: { platform, conectada, connection, produces } }: { connector: Platform }) {
  const t = useTexts(composerTexts, connectionTexts, settingsTexts)
  // What to do if the platform isn't connected, by kind of connection. The `oauth` text is always
  // in Spanish, so `lang` tells screen readers how to pronounce it when the portal uses another
  // language.
  const missing =
    connection === 'oauth' ? (
      <span lang="es">Conectá tu cuenta desde Ventas online</span>
    ) : (
      t(connection === 'correo' ? 'conn.mail_missing' : 'conn.missing')
    )
  const state = <Pill tone={conectada ? 'ok' : 'warn'}>{t(conectada ? 'composer.connected' : 'conn.pending')}</Pill>
  return (
    <dl className={FACTS_CLASS}>
      <Fact title={t('set.conexiones')} badge={state}>
        {conectada ? t('conn.ok') : missing}
      </Fact>
      <Fact title={t('conn.brings')}>{produces?.join(', ')}</Fact>
      <LastRun platform={platform} />
      <Fact title={t('conn.readonly')} badge={<Pill tone="ok">{t('conn.safe')}</Pill>}>
        {t('conn.readonly_desc')}
      </Fact>
    </dl>
  )
}
