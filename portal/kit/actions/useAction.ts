import { QueryClientContext } from '@tanstack/react-query'
import { use, useCallback, useEffect, useRef, useState } from 'react'
import { spendPress } from '#base/press.ts'
import { useIsMounted } from '#base/useIsMounted.ts'
import { errorMessage, mayBeDone } from '#core/api/errors.ts'
import { sessionMoves } from '#core/api/sessionMoves.ts'
import { abortableDelay } from '#core/api/timing.ts'
import { asAction, GivenUp } from '#core/api/write.ts'
import { refreshKeys, type StaleKeys } from '#core/cacheKeys.ts'
import { tellOtherTabs } from '#core/otherTabs.ts'
import { queryClient } from '#core/queryClient.ts'
import { screenLanguage } from '#locale/language.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { textsIn } from '#locale/translate.ts'
import { confirmDialog } from '../dialogs/confirmDialog.ts'
import { lateTeller, tellLater } from './lateFailures.ts'

/** A reading that takes longer goes on by itself: it must not lock the screen. */
const LONGEST_WAIT_MS = 3000

type Outcome = {
  error?: string
  notice?: string
  /** Nobody knows whether the work was done; `error` says so. */
  doubtful?: boolean
}

export type RunOptions<Result> = {
  /** Tells several buttons apart: it is `running` while this action runs. */
  name?: string
  /** What to say once it has worked. */
  notice?: string | ((result: Result) => string | undefined)
  /** What to say when the failure brings no text of its own. */
  fallback?: string
  /**
   * After a lost answer nobody has to be asked: the task finds out by itself whether that try worked, or another one
   * does no harm.
   */
  looksFirst?: boolean
  /** The screen has just asked whether to repeat it, and knew more than the general question does. */
  asked?: boolean
  /** What to do when nobody knows whether it was done, where looking at the data does not tell. */
  advice?: string
  /**
   * What the write makes stale. It is read again after a failure too, since the server may have done the work before
   * the answer broke; the action stays busy meanwhile, so nobody acts on the old rows.
   */
  refresh?: StaleKeys
  /** The task itself tells of its failure, where that outlasts the screen. */
  tells?: boolean
  /** The next action may begin during that reading: it depends on no row. */
  readAside?: boolean
}

function mayRepeat(advice?: string) {
  const t = textsIn(screenLanguage(), kitTexts)
  const message = `${t('act.repeat_lost')} ${advice ?? t('act.repeat_look')}`
  return confirmDialog({ title: t('act.repeat_title'), message, confirm: t('act.repeat') })
}

/** What worked must not read as failed because its notice cannot be worded. */
function wordsFor<Result>(notice: RunOptions<Result>['notice'], result: Result) {
  if (typeof notice !== 'function') return notice
  try {
    return notice(result)
  } catch {
    return undefined
  }
}

/** The reading may take away the row in which a failure stands, and a move to another company the whole screen. */
async function drawn() {
  do await abortableDelay(100)
  while (sessionMoves.get())
}

let underWay = 0

let ending: Promise<void> | undefined

async function lastActionEnds() {
  for (let steps = 0; underWay && steps < 100; steps += 1) await abortableDelay(50)
}

/**
 * Waits until what is being saved has ended, and its form knows; a long one holds nobody back for more than five
 * seconds, however often they click.
 */
export function actionsEnded() {
  ending ??= lastActionEnds().finally(() => {
    ending = undefined
  })
  return ending
}

/**
 * The state of what a person does on a screen, for `<ActionLine {...action} />`. `run` never rejects: it answers
 * whether the action worked. One runs at a time. What may have been done already is repeated only on purpose, and a
 * failure that finds its screen gone is told in the frame.
 */
export function useAction() {
  const cache = use(QueryClientContext) ?? queryClient
  const isMounted = useIsMounted()
  const [running, setRunning] = useState<string>()
  const [outcome, setOutcome] = useState<Outcome>({})
  const taken = useRef(false)
  /** The advice of each try whose answer was lost, by the name of its action. */
  const unanswered = useRef(new Map<string, string | undefined>())
  useEffect(() => {
    if (running === undefined) return
    underWay += 1
    return () => {
      underWay -= 1
    }
  }, [running])

  const run = useCallback(
    async <Result>(task: () => Promise<Result>, options: RunOptions<Result> = {}) => {
      if (taken.current) return false
      const { name = '', notice, fallback, looksFirst, asked, advice, refresh, readAside, tells } = options
      spendPress()
      taken.current = true
      if (!asked && unanswered.current.has(name) && !(await mayRepeat(unanswered.current.get(name)))) {
        taken.current = false
        return false
      }
      const tellElsewhere = lateTeller()
      setRunning(name)
      setOutcome({})
      const [sent] = await Promise.allSettled([asAction(async () => task())])
      const worked = sent.status === 'fulfilled'
      let tell: (() => void) | undefined
      if (worked) {
        unanswered.current.delete(name)
        setOutcome({ notice: wordsFor(notice, sent.value) })
      } else if (!(sent.reason instanceof GivenUp)) {
        const { reason } = sent
        const error = errorMessage(reason, fallback, advice)
        if (mayBeDone(reason) && reason.doubt === 'double' && !looksFirst) unanswered.current.set(name, advice)
        setOutcome({ error, doubtful: mayBeDone(reason) })
        if (!tells) tell = () => tellElsewhere(error, reason)
      }
      const reading = refresh && refreshKeys(cache, refresh)
      if (refresh) tellOtherTabs()
      if (reading && !readAside) await Promise.race([reading, new Promise((end) => setTimeout(end, LONGEST_WAIT_MS))])
      if (tell) void drawn().then(() => isMounted() || tell())
      taken.current = false
      setRunning(undefined)
      return worked
    },
    [cache, isMounted],
  )
  /** For the words of a form's check, or for the failure of a write that ran elsewhere. */
  const fail = useCallback(
    (reason: unknown) => {
      const error = typeof reason === 'string' ? reason : errorMessage(reason)
      setOutcome({ error })
      if (error !== reason && !isMounted()) tellLater('', error, reason)
    },
    [isMounted],
  )
  /** For work that was done elsewhere, as in a dialog that has closed. */
  const tell = useCallback((notice: string) => setOutcome({ notice }), [])
  const dismiss = useCallback(() => setOutcome({}), [])

  return { ...outcome, busy: running !== undefined, running, run, fail, tell, dismiss }
}
