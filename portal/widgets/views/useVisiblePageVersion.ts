import { useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { fetchFile } from '#kit/download.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'

/** The time that a page needs to apply the theme. The portal sends the theme when the page has loaded. */
const THEME_DELAY_MS = 80

/**
 * Returns a ref that is true if the frame's request for the URL got an error response. Reads the status from the
 * browser's performance entries, because a second request for the URL could succeed.
 */
function useLoadFailedRef(address: string) {
  const loadFailed = useRef(false)
  useEffect(() => {
    loadFailed.current = false
    const observer = new PerformanceObserver((list) => {
      for (const entry of list.getEntriesByName(new URL(address, location.href).href) as PerformanceResourceTiming[]) {
        if (entry.initiatorType === 'iframe') loadFailed.current = entry.responseStatus >= 400
      }
    })
    observer.observe({ type: 'resource' })
    return () => observer.disconnect()
  }, [address])
  return loadFailed
}

/**
 * Returns the URL of the version to show. While `wantedUrl` is loading, that is the previous version, or undefined if
 * there is none.
 *
 * A frame fires its load event even for an error response. So if the page has not sent any message, this requests the
 * URL again to get the error.
 */
export function useVisiblePageVersion(wantedUrl: string) {
  const t = useTexts(kitTexts, widgetTexts)
  const [loadedUrl, setLoadedUrl] = useState<string>()
  const [shown, setShown] = useState<string>()
  const [failure, setFailure] = useState<{ address: string; error: unknown }>()
  const loadFailed = useLoadFailedRef(wantedUrl)
  const lastMessageFrom = useRef<string>(undefined)

  function showError(error: unknown) {
    setShown(undefined)
    setFailure({ address: wantedUrl, error })
  }

  useEffect(() => {
    setFailure(undefined)
    if (loadedUrl !== wantedUrl) return
    let current = true
    const timer = setTimeout(async () => {
      const failureText = t('kit.load_failed')
      try {
        if (lastMessageFrom.current !== wantedUrl) await fetchFile(wantedUrl, failureText)
        if (loadFailed.current) throw new Error(failureText)
        if (current) setShown(wantedUrl)
      } catch (error) {
        if (current) showError(error)
      }
    }, THEME_DELAY_MS)
    return () => {
      current = false
      clearTimeout(timer)
    }
  }, [loadedUrl, wantedUrl, t, loadFailed])

  const callbacksFor = (address: string) => ({
    onLoaded: () => address === wantedUrl && setLoadedUrl(address),
    onPageMessage() {
      if (address === wantedUrl) lastMessageFrom.current = address
    },
    // Remove the frame at once (`flushSync`). Right after this callback, `preventFocusTheft` returns the focus to the
    // user's field.
    onFocusTheft: () => flushSync(() => showError(new Error(t('w.took_keyboard')))),
  })

  return { shown, error: failure?.address === wantedUrl ? failure.error : undefined, callbacksFor }
}
