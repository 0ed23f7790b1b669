import { type ComponentType, useEffect, useLayoutEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { ScreenErrorCard } from '#core/ErrorScreen.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { BarcodesBeforeLoad, LoadingPage } from '#kit/loading/LoadingPage.tsx'
import { lazyComponent, ModuleLoadError } from '#kit/loading/lazyComponent.tsx'
import { TopProgressBar } from '#kit/loading/TopProgressBar.tsx'
import { TopBar } from '#kit/topbar/TopBar.tsx'

function PagePlaceholder() {
  // The loaded page replaces this placeholder's top bar by its own. If a button of the old top bar has the focus, focus
  // the same button in the new one.
  useLayoutEffect(
    () => () => {
      // Check only elements inside `main`: an open menu or dialog is outside, and keeps the focus.
      const focused = document.activeElement?.closest('main *')
      queueMicrotask(() => {
        if (focused?.isConnected === false)
          (document.getElementById(focused.id) ?? document.querySelector('main'))?.focus()
      })
    },
    [],
  )
  return (
    <>
      <TopProgressBar active className="absolute inset-x-0 top-0 z-menu" />
      <TopBar />
      <div className="min-h-0 flex-1 overflow-clip bg-page px-3 py-4 md:px-6">
        <LoadingPage />
      </div>
    </>
  )
}

const renderFailure = (retry: () => void, error: unknown) => (
  <>
    <TopBar />
    <div className="grid flex-1 place-items-center bg-page p-6">
      <ScreenErrorCard loadAgain={error instanceof ModuleLoadError ? retry : undefined} />
    </div>
  </>
)

/**
 * Creates a page of the frame whose code is downloaded on demand. A placeholder replaces the previous page at once, so
 * that the user does not continue to type on a page that is about to close. If the new page fails, the frame stays
 * usable.
 */
export function lazyFramePage(load: () => Promise<ComponentType>) {
  const Page = lazyComponent(async () => ({ Page: await load() }), 'Page')
  const preloading = Page.preload()
  const page = <Page />

  return function LazyFramePage() {
    // Without this state change, React would show the placeholder for at least 300 ms, even if the page arrives sooner.
    const [, setArrived] = useState(false)
    useEffect(() => void preloading.then(() => setArrived(true)), [])
    const [early] = useState(() => ({ codes: [], partialCode: '' }))
    return (
      <BarcodesBeforeLoad value={early}>
        <ErrorBoundary loading={<PagePlaceholder />} fallback={renderFailure} resetKey={useLocation()}>
          {page}
        </ErrorBoundary>
      </BarcodesBeforeLoad>
    )
  }
}
