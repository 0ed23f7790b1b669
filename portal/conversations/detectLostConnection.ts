import { apiClient } from '#core/api/apiClient.ts'

const MAX_SILENCE_MS = 10_000

/**
 * After a change of network a stream may say nothing more and never end. Aborts `lost` when that happens and the server
 * no longer lists the run. Call `heard` with each sign of it, and first when it is known to have begun.
 */
export function detectLostConnection(conversationId: string) {
  const lost = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined

  function stop() {
    clearTimeout(timer)
    timer = undefined
  }

  function confirmAlive() {
    stop()
    const silence = setTimeout(async () => {
      // Asked anew: a list that others have fetched may be from before the run.
      const listed = await apiClient.activeRuns().catch(() => undefined)
      if (timer !== silence) return
      if (listed && !listed.runs.includes(conversationId)) lost.abort()
      else confirmAlive()
    }, MAX_SILENCE_MS)
    timer = silence
  }

  return { lost: lost.signal, confirmAlive, stop }
}
