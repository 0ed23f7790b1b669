import type { ReactNode } from 'react'
import { PlatformBadge } from '#core/platforms/PlatformBadge.tsx'
import { Segment, Segments } from '#kit/fields/Segments.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { StoreIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { numberLocale } from '#locale/language.ts'
import { platformInitials } from '#locale/platformLogos.ts'
import { boardTexts } from '#locale/texts/board.ts'
import { useTexts } from '#locale/translate.ts'
import type { FilterEditor } from './barRules.ts'
import { BAR_SEGMENTS, classesOfFilterControl } from './classesOfFilterControl.ts'

const MAX_PLATFORMS_IN_A_ROW = 8

type Option = { valor: string; nombre?: string; registros?: number }
type Choice = { label: string; allLabel: string; options: Option[]; value: string; onChange: (value: string) => void }

/**
 * Adds the chosen value if the data no longer contains it. The value still filters, so the select must not show "all".
 */
const includeSelectedOption = (options: Option[], value: string): Option[] =>
  !value || options.some(({ valor }) => valor === value) ? options : [...options, { valor: value }]

function FacetSelect({ label, allLabel, options, value, onChange, icon }: Choice & { icon?: ReactNode }) {
  return (
    <Select
      aria-label={label}
      icon={icon}
      value={value}
      onChange={({ target }) => onChange(target.value)}
      className={classesOfFilterControl(value)}
    >
      <option value="">{allLabel}</option>
      {includeSelectedOption(options, value).map(({ valor, nombre, registros }) => (
        <option key={valor} value={valor}>
          {nombre || valor}
          {typeof registros === 'number' && ` (${formatNumber(registros, 0, numberLocale())})`}
        </option>
      ))}
    </Select>
  )
}

function PlatformRow({ label, allLabel, options, value, onChange }: Choice) {
  return (
    <Segments label={label} className={BAR_SEGMENTS}>
      <Segment pressed={!value} onClick={() => onChange('')}>
        {allLabel}
      </Segment>
      {includeSelectedOption(options, value).map(({ valor, nombre }) => (
        <Segment key={valor} pressed={valor === value} onClick={() => onChange(valor)}>
          <PlatformBadge platform={valor} size={18} fallback={platformInitials(nombre || valor)} />
          {nombre || valor}
        </Segment>
      ))}
    </Segments>
  )
}

/**
 * The filters for platform, store and the section's own fields. Each is shown only if it is among `keys` and has
 * several values.
 */
export function FacetControls({ values, setValues, facets, keys }: FilterEditor & { keys: string[] }) {
  const t = useTexts(boardTexts)
  function choiceOf(key: string, label: string, all: string, options?: Option[]): Choice | undefined {
    if (!keys.includes(key) || !options || options.length < 2) return undefined
    return {
      label,
      allLabel: all,
      options,
      value: values[key] ?? '',
      onChange: (value) => setValues({ ...values, [key]: value }),
    }
  }
  const platform = choiceOf('plataforma', t('board.platform'), t('board.all_platforms'), facets?.plataformas)
  const store = choiceOf('comercio', t('board.store'), t('board.all_stores'), facets?.comercios)
  const Platforms = platform && platform.options.length > MAX_PLATFORMS_IN_A_ROW ? FacetSelect : PlatformRow

  return (
    <>
      {platform && <Platforms {...platform} />}
      {store && <FacetSelect {...store} icon={<StoreIcon />} />}
      {facets?.campos?.map(({ campo, nombre, valores }) => {
        const field = choiceOf(campo, nombre, t('board.facet_all', { nombre }), valores)
        return field && <FacetSelect key={campo} {...field} />
      })}
    </>
  )
}
