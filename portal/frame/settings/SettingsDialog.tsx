import { LazyDialog } from '#kit/dialogs/LazyDialog.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { closeSettings, useSettingsNav } from '#kit/navStore.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'

const SettingsWindow = lazyComponent(() => import('./SettingsWindow.tsx'), 'SettingsWindow')

const SIZE =
  'h-[min(820px,92dvh)] w-[min(1120px,94vw)] max-sm:h-dvh max-sm:max-h-none max-sm:w-screen max-sm:rounded-none'

/** The settings. `openSettings` opens them from anywhere. Their code is downloaded at the first opening. */
export function SettingsDialog() {
  const t = useTexts(navTexts)
  if (!useSettingsNav().open) return null
  return (
    <LazyDialog title={t('nav.config')} onClose={closeSettings} className={SIZE}>
      <SettingsWindow className={SIZE} />
    </LazyDialog>
  )
}
