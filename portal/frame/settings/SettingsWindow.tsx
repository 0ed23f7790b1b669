import { useEffect } from 'react'
import { useCan } from '#core/access.ts'
import { classNames } from '#core/ui/classNames.ts'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { DialogHeader, Modal } from '#kit/dialogs/Dialog.tsx'
import { closeFormsAfterConfirmation, FormScope } from '#kit/fields/useLeaveCheck.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { clearSettingsNotice, closeSettings, useSettingsNav } from '#kit/navStore.ts'
import { overrideScreenLanguage } from '#locale/language.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { settingsTexts } from '#locale/texts/settings.ts'
import { useTexts } from '#locale/translate.ts'
import { NarrowSettingsNavigation, WideSettingsNavigation } from './SettingsNavigation.tsx'
import { getPermittedSettingsGroups } from './settingsTabs.ts'

const WorkerDetailPage = lazyComponent(() => import('#settings/connection/WorkerDetailPage.tsx'), 'WorkerDetailPage')
const RequestPage = lazyComponent(() => import('#settings/requests/RequestPage.tsx'), 'RequestPage')

export function SettingsWindow({ className }: { className: string }) {
  const t = useTexts(commonTexts, settingsTexts)
  useEffect(() => overrideScreenLanguage(), [])
  const { tab: requestedTab, detail, notice } = useSettingsNav()
  const groups = getPermittedSettingsGroups(useCan())
  const tabs = groups.flatMap((group) => group.tabs)
  const tab = tabs.find(({ id }) => id === requestedTab) ?? tabs[0]
  if (!tab) return null

  return (
    <Modal
      onClose={() => closeFormsAfterConfirmation('settings', closeSettings)}
      className={classNames(dialogClasses.content, 'flex-row', className)}
    >
      <WideSettingsNavigation groups={groups} current={tab.id} />
      <div className="flex min-w-0 flex-1 flex-col">
        <DialogHeader title={t(tab.label)} subtitle={t(`${tab.label}_hint`)} />
        <NarrowSettingsNavigation groups={groups} current={tab.id} />
        <div key={`${tab.id} ${detail?.kind} ${detail?.id}`} className="min-h-0 flex-1 overflow-y-auto p-6">
          {/* Usually the requested tab shows the notice. If the user may not open that tab, show it here. */}
          {notice && tab.id !== requestedTab && (
            <ActionLine
              {...{ [notice.tone === 'ok' ? 'notice' : 'error']: notice.text }}
              dismiss={clearSettingsNotice}
              className="mb-4"
            />
          )}
          <ErrorBoundary loading={<PageSkeleton variant="list" label={t('c.cargando')} />}>
            <FormScope value="settings">
              {detail?.kind === 'worker' && <WorkerDetailPage platform={detail.id} />}
              {detail?.kind === 'request' && <RequestPage id={detail.id} />}
              {!detail && <tab.Pane />}
            </FormScope>
          </ErrorBoundary>
        </div>
      </div>
    </Modal>
  )
}
