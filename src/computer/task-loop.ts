import { asRecord } from '#base/values.ts'
import type { CallServer } from './server-client.ts'

const POLL_MS = 1000
// The server gets this text instead of the real error, which could name files and pages that were not granted.
const TASK_FAILED = 'No pudimos completar la acción. Revisá el archivo, el sitio y que la app siga abierta.'

type Options = {
  token: string
  callServer: CallServer
  execute(action: unknown, stop: AbortSignal): Promise<object>
  onChange(): void
  onConnectionLost(): void
}
type Task = { id: unknown; stop: AbortController }

/** Polls the server for tasks and runs them one at a time. Sends nothing more after `stop`. */
export function startTaskLoop({ token, callServer, execute, onChange, onConnectionLost }: Options) {
  let runningTask: Task | undefined
  let lastFinished: { id: unknown; outcome: object } | undefined
  let polling = false
  let stopped = false

  function abortTask() {
    runningTask?.stop.abort(new Error('Acción detenida.'))
    runningTask = undefined
  }

  const sendResult = (id: unknown, outcome: object) => callServer('result', { token, id, ...outcome }).catch(() => {})

  async function run(task: Task, action: unknown) {
    runningTask = task
    onChange()
    const outcome = await execute(action, task.stop.signal).then(
      (resultado) => ({ resultado }),
      () => ({ error: TASK_FAILED }),
    )
    if (stopped) return
    if (runningTask === task) lastFinished = { id: task.id, outcome }
    await sendResult(task.id, outcome)
    if (runningTask === task) runningTask = undefined
    if (!stopped) onChange()
  }

  async function poll() {
    const { activas, tarea } = await callServer('poll', { token })
    if (stopped) return
    if (runningTask && !Array.isArray(activas)) throw new Error('The response does not say which tasks are active.')
    if (runningTask && !(activas as unknown[]).includes(runningTask.id)) {
      abortTask()
      onChange()
    }
    if (!tarea || runningTask) return
    const { id, accion } = asRecord(tarea)
    if (id === undefined) throw new Error('The task has no id.')
    // The server sends a finished task again until it has received the result. Only send the result again: an action
    // such as a click must not happen twice.
    if (id === lastFinished?.id) await sendResult(id, lastFinished.outcome)
    else void run({ id, stop: new AbortController() }, accion)
  }

  const timer = setInterval(async () => {
    if (polling) return
    polling = true
    await poll().catch(() => stopped || onConnectionLost())
    polling = false
  }, POLL_MS).unref()

  return {
    isBusy: () => runningTask !== undefined,
    stop() {
      stopped = true
      clearInterval(timer)
      abortTask()
    },
  }
}
