import type { Demo } from '../demo.ts'

type TimerContext = Pick<Demo, 'pace' | 'events'>

/** Starts a timer. If the step fails, only logs the error, so that the server keeps running. */
function startTimer(
  timer: typeof setTimeout | typeof setInterval,
  demo: TimerContext,
  ms: number,
  step: () => unknown,
) {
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
    demo.events.off('close', cancel)
  }
  demo.events.on('close', cancel)
  return cancel
}

/** Runs the step after `ms` at the demo's pace, unless the server closes or the returned function is called first. */
export const runAfter = (demo: TimerContext, ms: number, step: () => unknown) => startTimer(setTimeout, demo, ms, step)

/** Runs the step again and again. At pace 0 it never runs, because there would be no pause between the steps. */
export const runEvery = (demo: TimerContext, ms: number, step: () => unknown) =>
  demo.pace ? startTimer(setInterval, demo, ms, step) : () => {}

/** Waits for `ms` at the demo's pace, so that a response takes as long as a real one. */
export const pause = (demo: TimerContext, ms: number) => new Promise<void>((resolve) => runAfter(demo, ms, resolve))
