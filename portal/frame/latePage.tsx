import { type ComponentType, useEffect, useLayoutEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { ScreenFailure } from '#core/ErrorScreen.tsx'
import { ComingPage, EarlyCodes } from '#kit/loading/ComingPage.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { TopProgressBar } from '#kit/loading/TopProgressBar.tsx'
import { TopBar } from '#kit/topbar/TopBar.tsx'

function Waiting() {
  // The page brings a top bar of its own, and whoever stands on a button of this one goes on there.
  useLayoutEffect(
    () => () => {
      // A menu or a dialog stands elsewhere, and keeps it.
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
        <ComingPage />
      </div>
    </>
  )
}

const failed = () => (
  <>
    <TopBar />
    <div className="grid flex-1 place-items-center bg-page p-6">
      <ScreenFailure />
    </div>
  </>
)

/**
 * A page of the frame. It takes its place at once, however late its code comes: nobody goes on working on the page that
 * was left, and nothing there takes the click back. One that fails leaves the frame standing.
 */
export function latePage(load: () => Promise<ComponentType>) {
  const Page = lazyComponent(async () => ({ Page: await load() }), 'Page')
  const arrival = Page.preload()
  const page = <Page />

  return function LatePage() {
    // React alone would hold a page that has come back until its grey shape was seen for 300 ms.
    const [, setArrived] = useState(false)
    useEffect(() => void arrival.then(() => setArrived(true)), [])
    const [early] = useState(() => ({ codes: [], typed: '' }))
    return (
      <EarlyCodes value={early}>
        <ErrorBoundary loading={<Waiting />} fallback={failed} resetKey={useLocation()}>
          {page}
        </ErrorBoundary>
      </EarlyCodes>
    )
  }
}
