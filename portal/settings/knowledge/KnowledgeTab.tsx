import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { focusAncestorOnRemoval } from '#base/focusAncestorOnRemoval.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { useCurrentUser } from '#core/session.ts'
import { classNames } from '#core/ui/classNames.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { ToggleChip } from '#kit/fields/ToggleChip.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { knowledgeTexts } from '#locale/texts/knowledge.ts'
import { useTexts } from '#locale/translate.ts'
import { SkillCard } from './SkillCard.tsx'
import { filterSkills, groupSkills, SKILL_CATEGORIES, type SkillCategory } from './skillGroups.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'skills' | 'skill'> {}
}

function Intro({ isAdmin }: { isAdmin: boolean }) {
  const t = useTexts(knowledgeTexts)
  return (
    <p className="max-w-[90ch] text-compact text-muted [&_b]:font-semibold [&_b]:text-ink">
      {t('know.intro_a')} <b>{t('know.included')}</b> {t('know.included_b')} <b>{t('know.auto')}</b> {t('know.auto_b')}{' '}
      <b>{t('know.learned')}</b> {t('know.learned_b')}
      {t(isAdmin ? 'know.admin_yes' : 'know.admin_no')}
    </p>
  )
}

export function KnowledgeTab() {
  const t = useTexts(knowledgeTexts)
  const isAdmin = useCurrentUser()?.role === 'admin'
  const skills = useQuery({ queryKey: ['skills'], queryFn: () => apiClient.skills() })
  const [search, setSearch] = useState('')
  const [category, setCategory] = useState<SkillCategory | null>(null)
  const found = filterSkills(skills.data ?? [], search, category)
  const groups = groupSkills(found)

  return (
    <div ref={focusAncestorOnRemoval} className="@container flex flex-col gap-4">
      <Intro isAdmin={isAdmin} />
      <SearchBox label={t('know.search')} value={search} onChange={setSearch} className="h-9 rounded-control" />
      <div className="flex flex-wrap items-center justify-between gap-2">
        <fieldset aria-label={t('know.categories')} className="flex min-w-0 flex-wrap gap-1.5">
          <ToggleChip pressed={!category} onClick={() => setCategory(null)}>
            {t('know.all')}
          </ToggleChip>
          {SKILL_CATEGORIES.map((option) => (
            <ToggleChip
              key={option}
              pressed={option === category}
              onClick={() => setCategory(option === category ? null : option)}
            >
              {t(`know.cat_${option}`)}
            </ToggleChip>
          ))}
        </fieldset>
        <p role="status" className="text-muted text-note">
          {skills.isSuccess && t('know.count', { n: found.length })}
        </p>
      </div>
      <ScreenState
        query={skills}
        loading={<TableSkeleton rows={4} cols={3} compact label={t('know.loading')} />}
        empty={t(skills.data?.length ? 'know.no_match' : 'know.none')}
        isEmpty={() => groups.length === 0}
      >
        {() =>
          groups.map(({ heading, skills }) => (
            <section key={heading} aria-label={t(heading)} className="mt-1 flex flex-col gap-2.5">
              <h3 className={classNames('font-semibold text-card', heading === 'know.review' && 'text-warn')}>
                {t(heading)} ({skills.length})
              </h3>
              <div className="grid @3xl:grid-cols-2 grid-cols-1 gap-2.5">
                {skills.map((skill) => (
                  <SkillCard key={skill.nombre} skill={skill} isAdmin={isAdmin} />
                ))}
              </div>
            </section>
          ))
        }
      </ScreenState>
    </div>
  )
}
