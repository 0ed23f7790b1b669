import { IconButton } from '#core/ui/Button.tsx'
import { ArrowPathIcon } from '#locale/brivokUiIcons.ts'
import { operationalTexts } from '#locale/texts/operational.ts'
import { useTexts } from '#locale/translate.ts'

type Props = { label: string; refreshing: boolean; onClick: () => unknown }

/** Refetches the page's data. It is not `disabled` while refreshing, because it would lose keyboard focus. */
export function RefreshButton({ label, refreshing, onClick }: Props) {
  const t = useTexts(operationalTexts)
  return (
    <IconButton
      label={label}
      title={t('op.refresh')}
      aria-disabled={refreshing}
      onClick={() => refreshing || onClick()}
    >
      <ArrowPathIcon className={refreshing ? 'animate-spin' : undefined} />
    </IconButton>
  )
}
