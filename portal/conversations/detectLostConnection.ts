import { apiClient } from '#core/api/apiClient.ts'

const MAX_SILENCE_MS = 10_000

/**
 * Notices a stream that has fallen silent without ending, which happens after a change of network. Aborts `lost` if the
 * server no longer lists the run. Call `confirmAlive` for each event, and once at the start if the run is known to
 * exist.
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
      // Bypass the cache: a cached list may have been fetched before this run began.
      const listed = await apiClient.activeRuns().catch(() => undefined)
      if (timer !== silence) return
      if (listed && !listed.runs.includes(conversationId)) lost.abort()
      else confirmAlive()
    }, MAX_SILENCE_MS)
    timer = silence
  }

  return { lost: lost.signal, confirmAlive, stop }
}
