import { createSearchMatcher } from '#base/text.ts'
import type { Skill } from '#core/api/knowledgeRecords.ts'

export const SKILL_CATEGORIES = ['plataforma', 'impuestos', 'procedimiento', 'reporte', 'empresa'] as const
export type SkillCategory = (typeof SKILL_CATEGORIES)[number]

export const isAwaitingApproval = (skill: Skill) => skill.estado === 'pendiente'

export function filterSkills(skills: Skill[], search: string, category: SkillCategory | null) {
  const matches = createSearchMatcher(search)
  return skills.filter(
    ({ categoria, titulo, descripcion, nombre }) =>
      (!category || categoria === category) && matches(titulo, descripcion, nombre),
  )
}

/** Groups the skills by category. Those that wait for approval are a separate group at the top. */
export function groupSkills(skills: Skill[]) {
  const decided = skills.filter((skill) => !isAwaitingApproval(skill))
  return [
    { heading: 'know.review' as const, skills: skills.filter(isAwaitingApproval) },
    ...SKILL_CATEGORIES.map((category) => ({
      heading: `know.cat_${category}` as const,
      skills: decided.filter(({ categoria }) => categoria === category),
    })),
  ].filter((group) => group.skills.length > 0)
}
