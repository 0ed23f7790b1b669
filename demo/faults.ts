import { setTimeout as sleep } from 'node:timers/promises'
import type { Hono } from 'hono'
import type { Demo, DemoEnv } from './demo.ts'

/** A simulated fault for the next requests under `/api`, set by POST `/__demo/faults`. */
type Fault = {
  /** A regular expression for the path. If omitted, every path matches. */
  path?: string
  method?: string
  /** How many requests have the fault. One if omitted. */
  times?: number
  delayMs?: number
  status?: number
  error?: string
  /** The server does the work, and only its response is replaced by `status`. */
  afterWork?: boolean
  /** The response ends after this many bytes. */
  cutAfterBytes?: number
  /** Signs out all users before the request. */
  loseSession?: boolean
}

function truncateResponse(response: Response, bytes: number): Response {
  let left = bytes
  const limiter = new TransformStream<Uint8Array, Uint8Array>({
    transform(chunk, controller) {
      controller.enqueue(chunk.subarray(0, left))
      left -= chunk.length
      if (left <= 0) controller.terminate()
    },
  })
  return new Response(response.body?.pipeThrough(limiter), response)
}

function errorResponse({ status, error }: Fault): Response {
  return error ? Response.json({ error }, { status }) : new Response(null, { status })
}

export function installFaultSimulation(app: Hono<DemoEnv>, demo: Demo) {
  let faults: Array<Fault & { times: number }> = []
  const controls = {
    add: (fault: Fault) => void faults.push({ times: 1, ...fault }),
    clear() {
      faults = []
    },
  }

  app.post('/__demo/faults', async (c) => {
    controls.add(await c.req.json<Fault>())
    return c.json({ ok: true })
  })
  app.delete('/__demo/faults', (c) => {
    controls.clear()
    return c.json({ ok: true })
  })

  app.use('/api/*', async (c, next) => {
    const fault = faults.find(
      ({ times, path = '', method = c.req.method }) =>
        times > 0 && method === c.req.method && new RegExp(path).test(c.req.path),
    )
    if (!fault) return next()
    fault.times -= 1
    if (fault.delayMs) await sleep(fault.delayMs)
    if (fault.loseSession) demo.sessions.clear()
    if (fault.status && !fault.afterWork) return errorResponse(fault)
    await next()
    if (fault.status) {
      await c.res.body?.cancel()
      // Clear the response first. Otherwise Hono would copy the headers of the real response to the simulated one.
      c.res = undefined
      c.res = errorResponse(fault)
    } else if (fault.cutAfterBytes !== undefined) c.res = truncateResponse(c.res, fault.cutAfterBytes)
  })
  return controls
}
