import { Children, Fragment, isValidElement, type ReactNode } from 'react'
import { foldForSearch, toSearchText } from '#base/text.ts'

export type SelectOption = {
  value: string
  label: string
  mainLabel: string
  badge?: string
  disabled: boolean
  group?: string
  /** A barcode, which is not shown. The search compares it only as a whole. */
  barcode?: string
}

type ChildProps = { children?: ReactNode; value?: unknown; label?: string; disabled?: boolean; 'data-code'?: unknown }

function extractPlainText(node: ReactNode): string {
  return Children.toArray(node)
    .map((child) => (isValidElement<ChildProps>(child) ? extractPlainText(child.props.children) : String(child)))
    .join('')
}

/** Splits "Pendientes (12)" into a label and a badge. */
function splitLabelAndBadge(label: string): Pick<SelectOption, 'mainLabel' | 'badge'> {
  const [, mainLabel, badge] = /^(.*)\s\(([^()]{1,24})\)$/s.exec(label)?.map((part) => part.trim()) ?? []
  return mainLabel && badge ? { mainLabel, badge } : { mainLabel: label }
}

export function parseOptions(children: ReactNode, group?: string): SelectOption[] {
  return Children.toArray(children).flatMap((child) => {
    if (!isValidElement<ChildProps>(child)) return []
    const { type, props } = child
    if (type === Fragment) return parseOptions(props.children, group)
    if (type === 'optgroup') return parseOptions(props.children, props.label || group)
    if (type !== 'option') return []
    const text = extractPlainText(props.children).trim()
    const value = String(props.value ?? text)
    const label = text || value
    // Callers may pass the barcode as a number, so convert it to a text.
    const barcode = foldForSearch(String(props['data-code'] ?? '').trim())
    return { value, label, ...splitLabelAndBadge(label), disabled: Boolean(props.disabled), group, barcode }
  })
}

const searchTexts = new WeakMap<SelectOption, string>()

/** Cached, because normalizing thousands of options at every keystroke is noticeably slow. */
function getSearchableText(option: SelectOption): string {
  const text = searchTexts.get(option) ?? toSearchText(option.label, option.group)
  searchTexts.set(option, text)
  return text
}

export function filterOptions(options: SelectOption[], search: string): SelectOption[] {
  const wanted = toSearchText(search)
  if (!wanted) return options
  const scanned = options.find(({ barcode }) => barcode === wanted)
  if (scanned) return [scanned]
  return options.filter((option) => getSearchableText(option).includes(wanted))
}

/**
 * Returns the option that the user means: the only match or, if there are several matches, the only one whose first
 * word is the search text.
 */
export function findUnambiguousOption(search: string, matches: SelectOption[]): SelectOption | undefined {
  const text = foldForSearch(search.trim())
  if (!text) return undefined
  const isFirstWord = (option: SelectOption) => getSearchableText(option).split(/\s/, 1)[0] === text
  const [option, ...others] = matches.length > 1 ? matches.filter(isFirstWord) : matches
  return others.length ? undefined : option
}

export const NO_OPTION = -1
const isEnabled = (option: SelectOption) => !option.disabled

export function findInitialOptionIndex(options: SelectOption[], value: string): number {
  const selected = options.findIndex((option) => option.value === value)
  return options[selected]?.disabled === false ? selected : options.findIndex(isEnabled)
}

/** Returns the index of the option that an arrow key, Home or End moves to. Returns undefined for all other keys. */
export function findOptionIndexAfterKey(key: string, options: SelectOption[], activeIndex: number): number | undefined {
  const enabled = options.flatMap((option, index) => (isEnabled(option) ? index : []))
  const [first = activeIndex, last = activeIndex] = [enabled[0], enabled.at(-1)]
  if (key === 'ArrowDown') return enabled.find((index) => index > activeIndex) ?? first
  if (key === 'ArrowUp') return enabled.findLast((index) => index < activeIndex) ?? last
  if (key === 'Home') return first
  return key === 'End' ? last : undefined
}

/**
 * Returns the index of the next enabled option whose code or name starts with `text`. "A1 — Caja" has the code "A1" and
 * the name "Caja". If `text` is a single letter, starts after the active option. So the letter that has found this
 * option then finds the next one.
 */
export function findOptionIndexByPrefix(text: string, options: SelectOption[], activeIndex: number): number {
  const wanted = foldForSearch(text)
  const from = activeIndex + (text.length === 1 ? 1 : 0)
  const indexes = options.map((_, step) => (Math.max(0, from) + step) % options.length)
  const isWanted = (option?: SelectOption) =>
    option && isEnabled(option) && `— ${getSearchableText(option)}`.includes(`— ${wanted}`)
  return indexes.find((index) => isWanted(options[index])) ?? activeIndex
}
