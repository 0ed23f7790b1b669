import { QueryClientContext } from '@tanstack/react-query'
import { use, useCallback, useEffect, useRef, useState } from 'react'
import { ignoreDoubleClick, ignoreHastyClick } from '#base/clicks.ts'
import { useIsMounted } from '#base/useIsMounted.ts'
import { isSwitchingCompany } from '#core/api/companySwitch.ts'
import { errorMessage, isOutcomeUnknown } from '#core/api/errors.ts'
import { abortableDelay } from '#core/api/timing.ts'
import { CancelledByUser, runUserAction } from '#core/api/write.ts'
import { refetchAfterWrite, type StaleKeys } from '#core/cacheKeys.ts'
import { announceChanges } from '#core/otherTabs.ts'
import { queryClient } from '#core/queryClient.ts'
import { screenLanguage } from '#locale/language.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { textsIn } from '#locale/translate.ts'
import { confirmDialog } from '../dialogs/confirmDialog.ts'
import { createLateFailureReporter, reportLateFailure } from './lateFailures.ts'

/** After this time, refetching continues in the background, so that it does not block the screen. */
const MAX_REFETCH_WAIT_MS = 3000

type Outcome = {
  error?: string
  notice?: string
  /** The response was lost, so the server may have done the work or not. `error` says so. */
  outcomeUnknown?: boolean
}

export type RunOptions<Result> = {
  /** Distinguishes the buttons of a screen: `running` has this value while the action runs. */
  name?: string
  /** The success message. */
  notice?: string | ((result: Result) => string | undefined)
  /** The error message if the error has no text of its own. */
  fallback?: string
  /**
   * After a lost response, the user can retry without a confirmation: the task itself checks whether the first attempt
   * worked, or repeating it does no harm.
   */
  safeToRepeat?: boolean
  /** The screen has already asked the user whether to repeat the action, in a more specific dialog than the default. */
  repeatConfirmed?: boolean
  /** What the user should do after a lost response, if the data on screen does not show whether the action worked. */
  advice?: string
  /**
   * The queries that the write makes stale. They are refetched after an error too, since the server may have done the
   * work before the connection broke. The action stays busy until then, so that the user does not act on stale rows.
   */
  refresh?: StaleKeys
  /** The task shows its error in a place that stays visible after this component has unmounted. */
  reportsOwnFailure?: boolean
  /** Does not stay busy while refetching, because the next action does not depend on the refetched rows. */
  refreshInBackground?: boolean
}

function confirmRepeat(advice?: string) {
  const t = textsIn(screenLanguage(), kitTexts)
  const message = `${t('act.repeat_lost')} ${advice ?? t('act.repeat_look')}`
  return confirmDialog({ title: t('act.repeat_title'), message, confirm: t('act.repeat') })
}

/** If building the message throws, the action still counts as successful and only has no message. */
function buildNotice<Result>(notice: RunOptions<Result>['notice'], result: Result) {
  if (typeof notice !== 'function') return notice
  try {
    return notice(result)
  } catch {
    return undefined
  }
}

/**
 * Waits until the screen has settled: refetched data can remove the row that shows the error, and a change of company
 * can close the whole screen.
 */
async function waitForRender() {
  do await abortableDelay(100)
  while (isSwitchingCompany.get())
}

let runningCount = 0

let idlePromise: Promise<void> | undefined

async function pollUntilIdle() {
  for (let steps = 0; runningCount && steps < 100; steps += 1) await abortableDelay(50)
}

/**
 * Waits until no action is running and the forms have rendered the result, but for five seconds at most. A second call
 * during the wait does not extend it.
 */
export function waitForRunningActions() {
  idlePromise ??= pollUntilIdle().finally(() => {
    idlePromise = undefined
  })
  return idlePromise
}

/**
 * Runs the actions of a screen, one at a time, and returns their state for `<ActionLine {...action} />`. `run` never
 * rejects: it resolves to whether the action worked. After a lost response, the user has to confirm a retry. If the
 * screen is closed before the action fails, the frame shows the error.
 */
export function useAction() {
  const cache = use(QueryClientContext) ?? queryClient
  const isMounted = useIsMounted()
  const [running, setRunning] = useState<string>()
  const [outcome, setOutcome] = useState<Outcome>({})
  const isRunning = useRef(false)
  /** The names of the actions whose last response was lost, each with its `advice`. */
  const lostResponses = useRef(new Map<string, string | undefined>())
  useEffect(() => {
    if (running === undefined) return
    runningCount += 1
    return () => {
      runningCount -= 1
    }
  }, [running])

  const run = useCallback(
    async <Result>(task: () => Promise<Result>, options: RunOptions<Result> = {}) => {
      if (isRunning.current) return false
      const {
        name = '',
        notice,
        fallback,
        safeToRepeat,
        repeatConfirmed,
        advice,
        refresh,
        refreshInBackground,
        reportsOwnFailure,
      } = options
      ignoreDoubleClick()
      isRunning.current = true
      if (
        !repeatConfirmed &&
        lostResponses.current.has(name) &&
        !(await confirmRepeat(lostResponses.current.get(name)))
      ) {
        isRunning.current = false
        return false
      }
      const reportElsewhere = createLateFailureReporter()
      setRunning(name)
      setOutcome({})
      const [result] = await Promise.allSettled([runUserAction(async () => task())])
      const worked = result.status === 'fulfilled'
      let reportIfUnmounted: (() => void) | undefined
      if (worked) {
        lostResponses.current.delete(name)
        setOutcome({ notice: buildNotice(notice, result.value) })
      } else if (!(result.reason instanceof CancelledByUser)) {
        const { reason } = result
        const error = errorMessage(reason, fallback, advice)
        if (isOutcomeUnknown(reason) && reason.repeatRisk === 'duplicate' && !safeToRepeat)
          lostResponses.current.set(name, advice)
        setOutcome({ error, outcomeUnknown: isOutcomeUnknown(reason) })
        if (!reportsOwnFailure) reportIfUnmounted = () => reportElsewhere(error, reason)
      }
      const refetching = refresh && refetchAfterWrite(cache, refresh)
      void refetching?.then(ignoreHastyClick)
      if (refresh) announceChanges()
      if (refetching && !refreshInBackground)
        await Promise.race([refetching, new Promise((end) => setTimeout(end, MAX_REFETCH_WAIT_MS))])
      if (reportIfUnmounted) void waitForRender().then(() => isMounted() || reportIfUnmounted())
      isRunning.current = false
      ignoreHastyClick()
      setRunning(undefined)
      return worked
    },
    [cache, isMounted],
  )
  /** Shows a validation message, or the error of a request that did not go through `run`. */
  const showError = useCallback(
    (reason: unknown) => {
      const error = typeof reason === 'string' ? reason : errorMessage(reason)
      setOutcome({ error })
      if (error !== reason && !isMounted()) reportLateFailure('', error, reason)
    },
    [isMounted],
  )
  /** Shows a success message for work that was done elsewhere, for example in a dialog that has closed. */
  const showNotice = useCallback((notice: string) => setOutcome({ notice }), [])
  const dismiss = useCallback(() => setOutcome({}), [])

  return { ...outcome, busy: running !== undefined, running, run, showError, showNotice, dismiss }
}
