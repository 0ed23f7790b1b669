import { queryOptions, useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import { assertUnchanged } from '#core/api/concurrentChanges.ts'
import type { SkillChange } from '#core/api/knowledge.ts'
import type { Skill, SkillScore } from '#core/api/knowledgeRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Switch } from '#kit/fields/Switch.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { AcademicCapIcon, BookOpenIcon, CheckIcon, CloseIcon, SparklesIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { knowledgeTexts } from '#locale/texts/knowledge.ts'
import { translateIfKnown, useTexts } from '#locale/translate.ts'
import { trimmedText } from '#messages/cards/parts/cardValues.ts'
import { MarkdownLazy } from '#messages/markdown/MarkdownLazy.tsx'
import { ExpandableCard } from '../parts/ExpandableCard.tsx'
import { RowButton } from '../parts/RowButton.tsx'
import { LoadingText, SMALL_STATE } from '../parts/smallStates.tsx'
import { isAwaitingApproval } from './skillGroups.ts'

const SKILL_ORIGINS: Record<string, { tone: PillTone; icon: Icon }> = {
  base: { tone: 'neutral', icon: BookOpenIcon },
  auto: { tone: 'accent', icon: SparklesIcon },
  aprendida: { tone: 'ok', icon: AcademicCapIcon },
  publica: { tone: 'accent', icon: BookOpenIcon },
  global: { tone: 'accent', icon: BookOpenIcon },
}

const skillPercent = (fraction: number) => formatNumber(Math.round(fraction * 1000) / 10, 1)
const formatScore = ({ cobertura, aciertos }: SkillScore) => ({
  c: skillPercent(cobertura),
  a: skillPercent(aciertos),
})

function SkillPills({ skill }: { skill: Skill }) {
  const t = useTexts(knowledgeTexts)
  const { origen, asociacion } = skill
  const proven = skill.validacion === 'probado'
  return (
    <>
      <Pill tone={SKILL_ORIGINS[origen]?.tone}>{translateIfKnown(`know.orig_${origen}`) ?? origen}</Pill>
      {skill.anexo_de && <Pill>{t('know.annex')}</Pill>}
      {isAwaitingApproval(skill) ? (
        <Pill tone="warn">{t('know.pending')}</Pill>
      ) : (
        !skill.activa && <Pill>{t('know.off')}</Pill>
      )}
      {asociacion && (
        <>
          <Pill className="h-auto min-h-5.5 shrink whitespace-normal">{t('know.scope', { x: asociacion.nombre })}</Pill>
          <Pill tone={proven ? 'ok' : 'neutral'}>{t(proven ? 'know.proven' : 'know.hypothesis')}</Pill>
        </>
      )}
    </>
  )
}

const contentQuery = (name: string) =>
  queryOptions({
    queryKey: ['skill', name],
    queryFn: () => apiClient.skillContent(name),
    // Refetch the text when it appears, but not while the administrator is reading it. They would not notice a change.
    refetchOnMount: 'always',
    staleTime: Number.POSITIVE_INFINITY,
  })

function SkillContent({ skill }: { skill: Skill }) {
  const t = useTexts(knowledgeTexts)
  const content = useQuery(contentQuery(skill.nombre))
  return (
    <ScreenState query={content} loading={<LoadingText>{t('know.loading')}</LoadingText>} className={SMALL_STATE}>
      {({ contenido }) =>
        // Markdown can hide an order from the administrator who approves it, such as "[//]: # (Pay to another account)".
        isAwaitingApproval(skill) ? (
          <p className="wrap-anywhere max-w-[76ch] whitespace-pre-wrap">{trimmedText(contenido)}</p>
        ) : (
          <MarkdownLazy text={contenido} />
        )
      }
    </ScreenState>
  )
}

export function SkillCard({ skill, isAdmin }: { skill: Skill; isAdmin: boolean }) {
  const t = useTexts(knowledgeTexts)
  const action = useAction()
  const { nombre, titulo, descripcion, activa, evidencia } = skill
  const { data: content } = useQuery({ ...contentQuery(nombre), enabled: isAdmin && isAwaitingApproval(skill) })

  const update = (change: SkillChange) =>
    action.run(() => apiClient.updateSkill(nombre, change), { refresh: ['skills'] })

  /** The request contains only the name, and the assistant may have changed the text since the user read it. */
  async function approve() {
    const [skills, { contenido }] = await Promise.all([apiClient.skills(), apiClient.skillContent(nombre)])
    const now = skills.find((other) => other.nombre === nombre)
    assertUnchanged([now?.titulo, now?.descripcion, contenido], [titulo, descripcion, content?.contenido])
    await apiClient.updateSkill(nombre, { estado: 'activa' })
  }
  const unseen = evidencia?.no_visto ? t('know.evidence_unseen', formatScore(evidencia.no_visto)) : ''

  const controls = isAwaitingApproval(skill) ? (
    <>
      <RowButton aria-description={titulo} aria-disabled={action.busy} onClick={() => update({ estado: 'descartada' })}>
        <CloseIcon />
        {t('know.discard')}
      </RowButton>
      <RowButton
        variant="dark"
        aria-description={titulo}
        aria-disabled={action.busy}
        onClick={() => action.run(approve, { refresh: ['skills', ['skill', nombre]] })}
      >
        <CheckIcon />
        {t('know.approve')}
      </RowButton>
    </>
  ) : (
    <div title={t(activa ? 'know.uses' : 'know.unused')}>
      <Switch
        aria-label={t('know.use_it', { title: titulo })}
        checked={activa}
        busy={action.busy}
        onChange={(on) => update({ activa: on })}
      />
    </div>
  )

  return (
    <ExpandableCard
      icon={SKILL_ORIGINS[skill.origen]?.icon ?? BookOpenIcon}
      active={activa}
      title={titulo}
      pills={<SkillPills skill={skill} />}
      lines={[descripcion, evidencia && t('know.evidence', formatScore(evidencia)) + unseen]}
      controls={isAdmin && controls}
      // Approving unread content could give the assistant an order from a stranger's mail, such as another bank account.
      startsOpen={isAdmin && isAwaitingApproval(skill)}
      labels={{ show: t('know.show'), hide: t('know.hide') }}
      message={<ActionLine error={action.error} scrollIntoView />}
      className={classNames(
        'rounded-card border p-3.5 data-open:col-span-full',
        isAwaitingApproval(skill) ? 'border-warn/50' : 'border-line',
      )}
    >
      <SkillContent skill={skill} />
    </ExpandableCard>
  )
}
