// A drill narrows one workspace to a store, a card or a plan, and leaves the section's filters as they are.
import type { NamedGroup } from '#core/api/analyticRecords.ts'
import { PlatformBadge } from '#core/platforms/PlatformBadge.tsx'
import { ActionButton } from '#core/ui/Button.tsx'
import { optionsOf } from '#kit/fields/optionsOf.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { CloseIcon } from '#locale/brivokUiIcons.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'

type SelectProps = {
  label: string
  /** The first choice, which ends the drill. */
  all: string
  /** Take them from `d`: an answer under a drill has only the chosen one. */
  choices: readonly NamedGroup[]
  value: NamedGroup | undefined
  onChange: (drill: NamedGroup | undefined) => void
}

/** Nothing where there is nothing to choose. */
export function DrillSelect({ label, all, choices, value, onChange }: SelectProps) {
  if (choices.length < 2) return null
  // A drill made elsewhere may be none of the choices, and must not read as "all".
  const offered = !value || choices.some(({ clave }) => clave === value.clave) ? choices : [value, ...choices]
  return (
    <Select
      aria-label={label}
      value={value?.clave ?? ''}
      onChange={({ target }) => onChange(offered.find(({ clave }) => clave === target.value))}
      className="field h-8 w-40 rounded-compact text-compact"
    >
      <option value="">{all}</option>
      {optionsOf(offered.map(({ clave, nombre }) => [clave, nombre]))}
    </Select>
  )
}

export function CardSelect(select: Omit<SelectProps, 'label' | 'all'>) {
  const t = useTexts(analyticsTexts)
  return <DrillSelect {...select} label={t('an.card_filter')} all={t('an.all_cards')} />
}

/** Without a `name` the drill is not set, and has no chip. */
type DrillChip<Id> = {
  id: Id
  name: string | undefined
  label?: string
  icon?: Icon
  /** A platform's code, for its logo. */
  platform?: string
  /** What a click does, where the chip has no `label` to say which filter it is. */
  clearLabel?: string
}

type ChipsProps<Id> = { chips: Array<DrillChip<Id>>; onClear: (id: Id) => void; lead?: string }

export function DrillChips<Id extends string>({ chips, onClear, lead }: ChipsProps<Id>) {
  const t = useTexts(analyticsTexts)
  const set = chips.filter(({ name }) => name !== undefined)
  if (!set.length) return null
  return (
    <div className="flex flex-wrap items-center gap-2 text-muted text-note">
      {lead}
      {set.map(({ id, name, label, icon: Icon, platform, clearLabel }) => (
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
