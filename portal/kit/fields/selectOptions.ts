import { Children, Fragment, isValidElement, type ReactNode } from 'react'
import { foldText } from '#base/text.ts'

export type SelectOption = {
  value: string
  label: string
  mainLabel: string
  badge?: string
  disabled: boolean
  group?: string
  /** Not shown, so only the whole code finds its option. */
  code?: string
}

type ChildProps = { children?: ReactNode; value?: unknown; label?: string; disabled?: boolean; 'data-code'?: unknown }

function textOf(node: ReactNode): string {
  return Children.toArray(node)
    .map((child) => (isValidElement<ChildProps>(child) ? textOf(child.props.children) : String(child)))
    .join('')
}

/** "Pendientes (12)" shows its count as a pill. */
function splitBadge(label: string): Pick<SelectOption, 'mainLabel' | 'badge'> {
  const [, mainLabel, badge] = /^(.*)\s\(([^()]{1,24})\)$/s.exec(label)?.map((part) => part.trim()) ?? []
  return mainLabel && badge ? { mainLabel, badge } : { mainLabel: label }
}

export function readOptions(children: ReactNode, group?: string): SelectOption[] {
  return Children.toArray(children).flatMap((child) => {
    if (!isValidElement<ChildProps>(child)) return []
    const { type, props } = child
    if (type === Fragment) return readOptions(props.children, group)
    if (type === 'optgroup') return readOptions(props.children, props.label || group)
    if (type !== 'option') return []
    const text = textOf(props.children).trim()
    const value = String(props.value ?? text)
    const label = text || value
    // A barcode may come as a number.
    const code = foldText(String(props['data-code'] ?? '').trim())
    return { value, label, ...splitBadge(label), disabled: Boolean(props.disabled), group, code }
  })
}

const folded = new WeakMap<SelectOption, string>()

/** Folded once: with thousands of options, doing so at every keystroke is felt. */
function searchText(option: SelectOption): string {
  const text = folded.get(option) ?? foldText(`${option.label}\n${option.group ?? ''}`)
  folded.set(option, text)
  return text
}

export function filterOptions(options: SelectOption[], search: string): SelectOption[] {
  const wanted = foldText(search.trim())
  if (!wanted) return options
  const scanned = options.find(({ code }) => code === wanted)
  if (scanned) return [scanned]
  return options.filter((option) => searchText(option).includes(wanted))
}

export const NO_OPTION = -1
const isEnabled = (option: SelectOption) => !option.disabled

export function openingOption(options: SelectOption[], value: string): number {
  const selected = options.findIndex((option) => option.value === value)
  return options[selected]?.disabled === false ? selected : options.findIndex(isEnabled)
}

/** The place of the enabled option that a key leads to; undefined for a key that does not move. */
export function optionForKey(key: string, options: SelectOption[], active: number): number | undefined {
  const enabled = options.flatMap((option, place) => (isEnabled(option) ? place : []))
  const [first = active, last = active] = [enabled[0], enabled.at(-1)]
  if (key === 'ArrowDown') return enabled.find((place) => place > active) ?? first
  if (key === 'ArrowUp') return enabled.findLast((place) => place < active) ?? last
  if (key === 'Home') return first
  return key === 'End' ? last : undefined
}

/** The place of the next enabled option that begins with a text. One letter, typed again, goes on to the next of them. */
export function optionForText(text: string, options: SelectOption[], active: number): number {
  const wanted = foldText(text)
  const from = active + (text.length === 1 ? 1 : 0)
  const places = options.map((_, step) => (Math.max(0, from) + step) % options.length)
  const isWanted = (option?: SelectOption) => option && isEnabled(option) && searchText(option).startsWith(wanted)
  return places.find((place) => isWanted(options[place])) ?? active
}
