// Work that continues next to a conversation. The chat scripts start it with `startTask`.
import { randomUUID } from 'node:crypto'
import type { ActiveTask, Task } from '#core/api/workRecords.ts'
import type { HistoryRecord } from '#core/chat/historyRecords.ts'
import { addHistoryRow, newConversation } from '../agent/conversation.ts'
import { addConversation, visibleConversations } from '../agent/conversations.ts'
import { type ScriptContext, toolCall } from '../agent/script.ts'
import { type Demo, type DemoContext, rejectRequest } from '../demo.ts'
import { runAfter } from '../routes/timers.ts'

type Work = Pick<Task, 'tipo'> & {
  etiqueta: string
  objetivo: string
  /**
   * The rows that the task writes into its own conversation, one by one. A task without a `tipo` has no such
   * conversation.
   */
  rows?: HistoryRecord[]
  /** The duration of the whole task. */
  ms: number
  withheld?: boolean
  /** The message that the task leaves in the conversation that started it. */
  ending: string
  fails?: boolean
}

/** Starts a task, and returns the step whose card shows its progress. */
export function startTask({ demo, session, conversation }: ScriptContext, work: Work) {
  const { tipo, etiqueta, objetivo, rows = [], withheld } = work
  const own = newConversation(session.user, demo.now(), {
    title: etiqueta,
    parent: conversation,
    hasHiddenMessages: withheld,
  })
  const hijo = tipo && addConversation(demo, session, own).id
  const listed = { tarea: randomUUID(), conv: conversation.id, estado: 'en_curso', etiqueta } as const
  const task: ActiveTask & Task = { ...listed, tipo, objetivo, hijo, empezada: demo.now() }
  conversation.tasks.push(task)

  async function end() {
    // Wait until no answer is running, because a message between the steps of an answer would be hidden.
    while (conversation.run) await conversation.run.ended
    const at = demo.now()
    Object.assign(task, { terminada: at, finished_at: at, estado: work.fails ? 'fallida' : 'lista' })
    if (work.fails) task.error = work.ending
    addHistoryRow(conversation, { role: 'assistant', content: work.ending, at })
    demo.events.emit('live', session.organization, { tipo: 'task_done', ref: task.tarea })
    demo.events.emit('live', session.organization, { tipo: 'chat_notice', ref: conversation.id })
  }
  function writeNextRow(written: number) {
    runAfter(demo, work.ms / (rows.length + 1), () => {
      const row = rows[written]
      if (!row) return end()
      addHistoryRow(own, row)
      writeNextRow(written + 1)
    })
  }
  writeNextRow(0)

  const card = { tarea: task.tarea, estado: task.estado, objetivo, tipo }
  return tipo
    ? toolCall('delegar_agente', { tarea: etiqueta }, { card: 'subagente', ...card }, 0)
    : toolCall('delegar_tarea', { descripcion: etiqueta }, { card: 'tarea', ...card }, 0)
}

export default function addTaskRoutes(demo: Demo) {
  const visible = (c: DemoContext) =>
    visibleConversations(demo, c.var.session).flatMap((conversation) => conversation.tasks)
  demo.api.get('/tasks/active', (c) => c.json({ tareas: visible(c) }))
  demo.api.get('/tasks/:id', (c) =>
    c.json(
      visible(c).find(({ tarea }) => tarea === c.req.param('id')) ?? rejectRequest(404, 'Esa tarea ya no existe.'),
    ),
  )
}
