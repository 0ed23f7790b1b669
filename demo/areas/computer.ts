import { randomUUID } from 'node:crypto'
import type { ComputerState } from '#core/desktopBridge.ts'
import type { User } from '../accounts.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'

type AllowedResources = Pick<ComputerState, 'dominios' | 'archivos'>
type Task = { id: string; accion: object; outcome?: { resultado?: unknown; error?: string } }
type ComputerGrant = AllowedResources & { user: User; tasks: Task[] }

/** The computers that the agent may currently use, by token. */
export const computerGrantsOf = statePerOwner((_: Demo) => new Map<string, ComputerGrant>())

/** Adds a task for the computer. Its `outcome` is set once the computer has responded. */
export function queueComputerTask(grant: ComputerGrant, accion: object) {
  const task: Task = { id: randomUUID(), accion }
  grant.tasks.push(task)
  return task
}

/**
 * Returns the first tasks after a computer was enabled, so that the user sees something happen: the first file is read
 * and formatted, and the first site is visited.
 */
function firstActions({ archivos: [file], dominios: [site] }: AllowedResources): object[] {
  const onFile = [
    { accion: 'leer_office', archivo: file?.id },
    { accion: 'formato_office', archivo: file?.id, tamano: 12 },
  ]
  const onSite = [{ accion: 'navegar', url: `https://${site}/` }, { accion: 'leer_pagina' }]
  return [...(file ? onFile : []), ...(site ? onSite : [])]
}

export default function addComputerRoutes(demo: Demo) {
  const grants = computerGrantsOf(demo, demo)

  async function findGrant(c: DemoContext) {
    const grant = grants.get((await c.req.json<{ token: string }>()).token)
    return grant?.user === c.var.session.user
      ? grant
      : rejectRequest(404, 'El acceso a esta computadora ya no está habilitado.')
  }

  demo.api.post('/computer/register', async (c) => {
    const { user } = requirePermission(c.var.session, 'automatizar')
    const { dominios = [], archivos = [] } = await c.req.json<Partial<AllowedResources>>()
    const grant: ComputerGrant = { user, dominios, archivos, tasks: [] }
    for (const action of firstActions(grant)) queueComputerTask(grant, action)
    const token = randomUUID()
    grants.set(token, grant)
    return c.json({ token })
  })

  demo.api.post('/computer/poll', async (c) => {
    const open = (await findGrant(c)).tasks.filter(({ outcome }) => !outcome)
    return c.json({ activas: open.map(({ id }) => id), tarea: open[0] ?? null })
  })

  demo.api.post('/computer/result', async (c) => {
    const { id, resultado, error } = await c.req.json<{ id: string; resultado?: unknown; error?: string }>()
    const task =
      (await findGrant(c)).tasks.find((known) => known.id === id) ?? rejectRequest(404, 'No encontramos esa tarea.')
    task.outcome ??= error ? { error } : { resultado }
    return c.json({ ok: true })
  })

  demo.api.post('/computer/revoke', async (c) => {
    await findGrant(c)
    grants.delete((await c.req.json<{ token: string }>()).token)
    return c.json({ ok: true })
  })

  // With the routes below, a developer can see and add tasks. They use the computer that was enabled last.
  function latestGrant(c: DemoContext) {
    // These routes need no session, and a hostile web site can make its own host name point to this computer.
    if (new URL(c.req.url).hostname !== 'localhost') rejectRequest(403, 'Abrí esta página con "localhost".')
    return [...grants.values()].at(-1) ?? rejectRequest(404, 'No hay una computadora habilitada.')
  }
  demo.site.get('/__demo/computer', (c) => {
    const { dominios, archivos, tasks } = latestGrant(c)
    return c.json({ dominios, archivos, tasks })
  })
  demo.site.post('/__demo/computer', async (c) => c.json(queueComputerTask(latestGrant(c), await c.req.json())))
}
