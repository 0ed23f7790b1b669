import { acquireLock } from '#base/acquireLock.ts'
import { createStore } from '#base/store.ts'
import { abortableDelay } from './timing.ts'

/**
 * All tabs share one session, which works in one company at a time. True from the word that it goes to another until it
 * is known where it is. What is pressed meanwhile could be done in either, so the frame rests.
 */
export const isSwitchingCompany = createStore(false)

const writes = new Set<Promise<unknown>>()
/** Ends once they are answered, with all their attempts and whatever their tasks send next. */
let writesSettled: PromiseWithResolvers<void> | undefined

/** By then the server has had any request, and only the answer is missing. */
export const MAX_ATTEMPT_MS = 10_000
/** A task's next request begins within this time after an answer. */
const SETTLE_MS = 50
/** A task of many steps holds up a move no longer. */
const MAX_WAIT_MS = 20_000

/** Until they have ended no other tab moves the session. */
function lockSession() {
  writesSettled = Promise.withResolvers()
  const lock = acquireLock('session', { mode: 'shared' })
  void writesSettled.promise.then(async () => (await lock)())
}

/** For a step of what may change something: an attempt, the pause before the next one, or the reading of a chosen file. */
export function delayCompanySwitch<Step>(step: Promise<Step>): Promise<Step> {
  if (!writes.size) lockSession()
  writes.add(step)
  function removeWrite() {
    writes.delete(step)
    if (!writes.size) writesSettled?.resolve()
  }
  const overdue = setTimeout(removeWrite, MAX_ATTEMPT_MS)
  const settle = () => {
    clearTimeout(overdue)
    setTimeout(removeWrite, SETTLE_MS)
  }
  step.then(settle, settle)
  return step
}

let switchCount = 0
let runningSwitches = 0

/** For a task of several requests: tells later on whether the session is still with the company that it has now. */
export function trackCompany() {
  const countAtStart = switchCount
  return () => switchCount === countAtStart
}

/** Rests the frame during a move by this tab or another, which begins once what is being saved here has ended. */
export async function runCompanySwitch<Result>(switchCompany: () => Promise<Result>): Promise<Result> {
  runningSwitches += 1
  isSwitchingCompany.set(true)
  try {
    await Promise.race([writesSettled?.promise, abortableDelay(MAX_WAIT_MS)])
    switchCount += 1
    return await switchCompany()
  } finally {
    // The bar names the company first.
    await abortableDelay(SETTLE_MS)
    runningSwitches -= 1
    isSwitchingCompany.set(runningSwitches > 0)
  }
}
