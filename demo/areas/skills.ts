import type { Skill } from '#core/api/knowledgeRecords.ts'
import { type Demo, type DemoContext, rejectRequest } from '../demo.ts'
import { parseBody } from '../routes/requestValues.ts'
import { requireAdminSession } from './accounts/users.ts'
import { memoriesOf, withoutArchived } from './memory/records.ts'

export default function addSkillRoutes(demo: Demo) {
  const visibleSkills = (c: DemoContext) => withoutArchived(memoriesOf(demo, c.var.session).company.skills)
  const findSkill = (c: DemoContext) =>
    visibleSkills(c).find(({ nombre }) => nombre === c.req.param('name')) ??
    rejectRequest(404, 'No encontramos ese conocimiento.')

  demo.api.get('/skills', (c) =>
    c.json<Skill[]>(visibleSkills(c).map(({ contenido: _content, idle: _idle, ...skill }) => skill)),
  )
  demo.api.get('/skills/:name', (c) => c.json({ contenido: findSkill(c).contenido }))
  demo.api.patch('/skills/:name', async (c) => {
    requireAdminSession(c)
    const skill = findSkill(c)
    const { estado, activa } = await parseBody(c)
    if (estado === 'activa' || estado === 'descartada') Object.assign(skill, { estado, activa: estado === 'activa' })
    else if (typeof activa !== 'boolean') rejectRequest(400, 'No entendimos el cambio.')
    else if (skill.estado === 'pendiente') rejectRequest(409, 'Primero hay que aprobarlo.')
    else Object.assign(skill, { activa }, activa && { estado: 'activa' })
    return c.json({ ok: true })
  })
}
