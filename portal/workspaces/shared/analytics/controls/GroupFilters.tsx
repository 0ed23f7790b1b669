// Group filters are drill-down filters: they limit one workspace to a store, a card or a plan, without changing the
// section's filters.
import type { NamedGroup } from '#core/api/analyticRecords.ts'
import { PlatformBadge } from '#core/platforms/PlatformBadge.tsx'
import { ActionButton } from '#core/ui/Button.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { CloseIcon } from '#locale/brivokUiIcons.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'

type SelectProps = {
  label: string
  /** The label of the first option, which removes the filter. */
  all: string
  /**
   * The groups to choose from. Take them from the widget's data `d`, because a filtered response contains only the
   * chosen group.
   */
  choices: readonly NamedGroup[]
  value: NamedGroup | undefined
  onChange: (group: NamedGroup | undefined) => void
}

/** A select that filters by one group, such as a store. It is hidden if there are fewer than two groups. */
export function GroupFilterSelect({ label, all, choices, value, onChange }: SelectProps) {
  if (choices.length < 2) return null
  // A group that was chosen by clicking a row may be missing in `choices`. Add it, or the select would show "all".
  const offered = !value || choices.some(({ clave }) => clave === value.clave) ? choices : [value, ...choices]
  return (
    <Select
      aria-label={label}
      value={value?.clave ?? ''}
      onChange={({ target }) => onChange(offered.find(({ clave }) => clave === target.value))}
      className="field h-8 w-40 rounded-compact text-compact"
    >
      <option value="">{all}</option>
      {renderOptions(offered.map(({ clave, nombre }) => [clave, nombre]))}
    </Select>
  )
}

export function PaymentCardSelect(select: Omit<SelectProps, 'label' | 'all'>) {
  const t = useTexts(analyticsTexts)
  return <GroupFilterSelect {...select} label={t('an.card_filter')} all={t('an.all_cards')} />
}

/**
 * A chip that shows an active filter and removes it on click. Without a `name`, the filter is not set, and the chip is
 * hidden.
 */
type ActiveFilterChip<Id> = {
  id: Id
  name: string | undefined
  label?: string
  icon?: Icon
  /** The platform's code, to show its logo. */
  platform?: string
  /** The tooltip that says what a click does. Needed if the chip has no `label` that names its filter. */
  clearLabel?: string
}

type ChipsProps<Id> = { chips: Array<ActiveFilterChip<Id>>; onClear: (id: Id) => void; lead?: string }

export function ActiveFilterChips<Id extends string>({ chips, onClear, lead }: ChipsProps<Id>) {
  const t = useTexts(analyticsTexts)
  const activeChips = chips.filter(({ name }) => name !== undefined)
  if (!activeChips.length) return null
  return (
    <div className="flex flex-wrap items-center gap-2 text-muted text-note">
      {lead}
      {activeChips.map(({ id, name, label, icon: Icon, platform, clearLabel }) => (
        <ActionButton
          key={id}
          type="button"
          variant="secondary"
          size="sm"
          title={clearLabel ?? t('an.remove_filter')}
          aria-label={clearLabel && `${clearLabel}: ${name}`}
          onClick={() => onClear(id)}
          className="max-w-full rounded-full [&_svg]:size-3.5"
        >
          {Icon && <Icon />}
          {platform && <PlatformBadge platform={platform} size={16} />}
          <span className="truncate">{label ? `${label}: ${name}` : name}</span>
          <CloseIcon />
        </ActionButton>
      ))}
    </div>
  )
}
