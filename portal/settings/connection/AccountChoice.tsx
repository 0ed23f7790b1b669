/*
 * Lets the user pick one of a platform's accounts or start adding another. The parent holds the
 * selection, and this component only reports the chosen key.
 */
import type { ConnectionAccount } from '#core/api/platformRecords.ts'
import { ToggleChip } from '#kit/fields/ToggleChip.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { useTexts } from '#locale/translate.ts'
import { NEW_ACCOUNT } from './usePlatformAccounts.ts'

/**
 * `onSelect` gets either the `cuenta` of an account or `NEW_ACCOUNT`, so one handler covers both
 * kinds of chip.
 */
type Props = { accounts: ConnectionAccount[]; selected?: string; adding: boolean; onSelect: (key: string) => void }

export function AccountChoice({ accounts, selected, adding, onSelect }: Props) {
  const t = useTexts(connectionTexts)
  // With no accounts there is nothing to choose between, so even the chip for adding one is left
  // out.
  if (!accounts.length) return null
  return (
    <fieldset aria-label={t('conn.accounts')} className="flex min-w-0 flex-wrap gap-1.5">
      {accounts.map(({ cuenta, nombre }) => (
        <ToggleChip key={cuenta} pressed={cuenta === selected} onClick={() => onSelect(cuenta)}>
          <span className="truncate">{nombre}</span>
        </ToggleChip>
      ))}
      <ToggleChip pressed={adding} onClick={() => onSelect(NEW_ACCOUNT)}>
        <PlusIcon className="size-3.5" />
        {t('conn.add_account')}
      </ToggleChip>
    </fieldset>
  )
}
