import { apiClient } from '#core/api/apiClient.ts'

const MAX_SILENCE_MS = 10_000

/**
 * Detects a stream that is silent but not closed, which happens when the network changes. Aborts `lost` if the server
 * does not list the run. So call `confirmAlive` only when the server has the message, and again after each event.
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
