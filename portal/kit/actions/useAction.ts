import { QueryClientContext } from '@tanstack/react-query'
import { use, useCallback, useEffect, useRef, useState } from 'react'
import { ignoreClickForOldButton, ignoreDoubleClick } from '#base/clicks.ts'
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
import { createBackgroundErrorReporter, reportBackgroundError } from './backgroundErrors.ts'

/** How long an action waits for the refetched data. After that, refetching continues in the background. */
const MAX_REFETCH_WAIT_MS = 3000

type Outcome = {
  error?: string
  notice?: string
  /**
   * True if the response was lost, so that nobody knows whether the server did the work. `error` tells this to the
   * user.
   */
  outcomeUnknown?: boolean
}

export type RunOptions<Result> = {
  /** Tells the buttons of a screen apart. While the action runs, `running` has this value. */
  name?: string
  /** The success message. */
  notice?: string | ((result: Result) => string | undefined)
  /** The error message if the error has no text of its own. */
  fallback?: string
  /**
   * After a lost response, lets the user retry without a confirmation. Set this if repeating the task does no harm, or
   * if the task itself checks whether the first attempt worked.
   */
  safeToRepeat?: boolean
  /** The screen has already asked the user whether to repeat the action, in a more specific dialog than the default. */
  repeatConfirmed?: boolean
  /** What the user should do after a lost response, if the data on screen does not show whether the action worked. */
  advice?: string
  /**
   * The queries that the write makes stale. They are refetched after an error too, because the server may have done the
   * work. The action stays busy during the refetch, so that the user does not act on stale rows.
   */
  refresh?: StaleKeys
  /** Set this if the task shows its error itself, in a place that stays visible after this component has unmounted. */
  reportsOwnFailure?: boolean
  /**
   * Ends the busy state before the refetch has ended. Use it if the next action does not depend on the refetched rows.
   */
  refreshInBackground?: boolean
}

function confirmActionRetry(advice?: string) {
  const t = textsIn(screenLanguage(), kitTexts)
  const message = `${t('act.repeat_lost')} ${advice ?? t('act.repeat_look')}`
  return confirmDialog({ title: t('act.repeat_title'), message, confirm: t('act.repeat') })
}

/** Returns the success message. If building the message throws an error, the action still counts as successful. */
function getSuccessMessage<Result>(notice: RunOptions<Result>['notice'], result: Result) {
  if (typeof notice !== 'function') return notice
  try {
    return notice(result)
  } catch {
    return undefined
  }
}

/**
 * Waits until it is clear whether the error stays visible. Refetched data can remove the row that shows the error, and
 * a company switch can close the whole screen.
 */
async function waitUntilScreenSettles() {
  do await abortableDelay(100)
  while (isSwitchingCompany.get())
}

let runningActionCount = 0

let idlePromise: Promise<void> | undefined

async function pollUntilNoActionRuns() {
  for (let steps = 0; runningActionCount && steps < 100; steps += 1) await abortableDelay(50)
}

/** Waits until no action is running and the forms have rendered the result. Gives up after five seconds. */
export function waitForRunningActions() {
  idlePromise ??= pollUntilNoActionRuns().finally(() => {
    idlePromise = undefined
  })
  return idlePromise
}

/**
 * Runs the actions of a screen, one at a time. Pass the result to `<ActionLine {...action} />`. `run` never rejects: it
 * resolves to whether the action worked. If the screen is closed before the action fails, the frame shows the error.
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
    runningActionCount += 1
    return () => {
      runningActionCount -= 1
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
        !(await confirmActionRetry(lostResponses.current.get(name)))
      ) {
        isRunning.current = false
        return false
      }
      const reportElsewhere = createBackgroundErrorReporter()
      setRunning(name)
      setOutcome({})
      const [result] = await Promise.allSettled([runUserAction(async () => task())])
      const worked = result.status === 'fulfilled'
      let reportIfUnmounted: (() => void) | undefined
      if (worked) {
        lostResponses.current.delete(name)
        setOutcome({ notice: getSuccessMessage(notice, result.value) })
      } else if (!(result.reason instanceof CancelledByUser)) {
        const { reason } = result
        const error = errorMessage(reason, fallback, advice)
        if (isOutcomeUnknown(reason) && reason.repeatRisk === 'duplicate' && !safeToRepeat)
          lostResponses.current.set(name, advice)
        setOutcome({ error, outcomeUnknown: isOutcomeUnknown(reason) })
        if (!reportsOwnFailure) reportIfUnmounted = () => reportElsewhere(error, reason)
      }
      const refetching = refresh && refetchAfterWrite(cache, refresh)
      void refetching?.then(ignoreClickForOldButton)
      if (refresh) announceChanges()
      if (refetching && !refreshInBackground)
        await Promise.race([refetching, new Promise((end) => setTimeout(end, MAX_REFETCH_WAIT_MS))])
      if (reportIfUnmounted) void waitUntilScreenSettles().then(() => isMounted() || reportIfUnmounted())
      isRunning.current = false
      ignoreClickForOldButton()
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
      if (error !== reason && !isMounted()) reportBackgroundError('', error, reason)
    },
    [isMounted],
  )
  /** Shows a success message for work that was done elsewhere, for example in a dialog that has closed. */
  const showNotice = useCallback((notice: string) => setOutcome({ notice }), [])
  const dismiss = useCallback(() => setOutcome({}), [])

  return { ...outcome, busy: running !== undefined, running, run, showError, showNotice, dismiss }
}
