import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { ErrorBoundary, StandardFailure } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { TopProgressBar } from '#kit/loading/TopProgressBar.tsx'
import { closeSettings, useSettingsNav } from '#kit/navStore.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'

const SettingsWindow = lazyComponent(() => import('./SettingsWindow.tsx'), 'SettingsWindow')

/** Opened from anywhere with `openSettings`. Its code is fetched at the first opening. */
export function SettingsDialog() {
  const t = useTexts(navTexts)
  if (!useSettingsNav().open) return null
  return (
    <ErrorBoundary
      loading={<TopProgressBar active className="fixed inset-x-0 top-0 z-dialog" />}
      fallback={(retry, error) => (
        <Dialog title={t('nav.config')} onClose={closeSettings}>
          <StandardFailure error={error} retry={retry} />
        </Dialog>
      )}
    >
      <SettingsWindow />
    </ErrorBoundary>
  )
}
