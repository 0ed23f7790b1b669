/*
 * Shows the notice held in the navigation store; the close button clears it there.
 */
import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { clearSettingsNotice, type SettingsNotice, useSettingsNav } from '#kit/navStore.ts'
import { CloseIcon } from '#locale/brivokUiIcons.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { useTexts } from '#locale/translate.ts'

/** Shows the result of the authorization from which the user has just returned. */
export function AuthorizationResult({ service }: Pick<SettingsNotice, 'service'>) {
  const t = useTexts(connectionTexts)
  const { notice } = useSettingsNav()
  // The store holds one notice for all services, so each place shows only its own. Without a
  // notice the left side is undefined and nothing is drawn.
  if (notice?.service !== service) return null
  // Any tone other than 'ok' gets the colours of a failure.
  const tone = notice.tone === 'ok' ? 'bg-ok-soft text-ok' : 'bg-bad-soft text-bad'
  return (
    <div
      data-return-notice=""
      role="status"
      className={classNames('flex items-center gap-2 rounded-control py-1 pr-1 pl-3 text-compact', tone)}
    >
      <p className="wrap-anywhere min-w-0 flex-1">{notice.text}</p>
      <IconButton label={t('conn.close')} onClick={clearSettingsNotice} className="text-current">
        <CloseIcon />
      </IconButton>
    </div>
  )
}
