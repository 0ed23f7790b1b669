import { useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { fetchFile } from '#kit/download.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'

/** The time that a loaded page needs to apply the theme, which it receives only then. */
const THEME_DELAY_MS = 80

/**
 * Returns a ref: whether the frame's own request for the URL failed, if the browser says so. A second request might
 * work.
 */
function useLoadFailed(address: string) {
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
 * Returns the URL of the visible version. That is none at first, and then the previous one until the wanted one has
 * loaded. A frame also "loads" an error response, so for a page that has sent no message the server is asked.
 */
export function usePageVersion(wanted: string) {
  const t = useTexts(kitTexts, widgetTexts)
  const [loadedUrl, setLoadedUrl] = useState<string>()
  const [shown, setShown] = useState<string>()
  const [failure, setFailure] = useState<{ address: string; error: unknown }>()
  const loadFailed = useLoadFailed(wanted)
  const lastMessageFrom = useRef<string>(undefined)

  function showError(error: unknown) {
    setShown(undefined)
    setFailure({ address: wanted, error })
  }

  useEffect(() => {
    setFailure(undefined)
    if (loadedUrl !== wanted) return
    let current = true
    const timer = setTimeout(async () => {
      const failureText = t('kit.load_failed')
      try {
        if (lastMessageFrom.current !== wanted) await fetchFile(wanted, failureText)
        if (loadFailed.current) throw new Error(failureText)
        if (current) setShown(wanted)
      } catch (error) {
        if (current) showError(error)
      }
    }, THEME_DELAY_MS)
    return () => {
      current = false
      clearTimeout(timer)
    }
  }, [loadedUrl, wanted, t, loadFailed])

  const callbacksFor = (address: string) => ({
    onLoaded: () => address === wanted && setLoadedUrl(address),
    onPageMessage() {
      if (address === wanted) lastMessageFrom.current = address
    },
    // Use `flushSync`, because the frame must be removed before the focus returns to its field.
    onFocusTheft: () => flushSync(() => showError(new Error(t('w.took_keyboard')))),
  })

  return { shown, error: failure?.address === wanted ? failure.error : undefined, callbacksFor }
}
