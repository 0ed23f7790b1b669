import type { Demo } from '../demo.ts'

type Clockwork = Pick<Demo, 'pace' | 'happenings'>

/** Nobody waits for a timer's answer, so a step that fails is told on the console and takes no server down. */
function start(timer: typeof setTimeout | typeof setInterval, demo: Clockwork, ms: number, step: () => unknown) {
  const running = timer(async () => {
    if (timer === setTimeout) cancel()
    try {
      await step()
    } catch (error) {
      console.error(error)
    }
  }, ms * demo.pace).unref()
  function cancel() {
    clearTimeout(running)
    demo.happenings.off('close', cancel)
  }
  demo.happenings.on('close', cancel)
  return cancel
}

/** Takes the step after `ms` at the demo's pace, unless the server has closed or the returned function is called. */
export const runAfter = (demo: Clockwork, ms: number, step: () => unknown) => start(setTimeout, demo, ms, step)

/** Like `later`, again and again. At pace 0 it would never rest, so there it never runs. */
export const runEvery = (demo: Clockwork, ms: number, step: () => unknown) =>
  demo.pace ? start(setInterval, demo, ms, step) : () => {}

/** For a route that takes its time. */
export const pause = (demo: Clockwork, ms: number) => new Promise<void>((resolve) => runAfter(demo, ms, resolve))
