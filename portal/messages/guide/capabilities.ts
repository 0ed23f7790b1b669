/*
 * Turns the guide's untyped data into areas and featured prompts that can be drawn without further
 * checks, and searches the areas. Entries that lack a required field are dropped one by one, so a
 * bad entry does not cost the user the rest. The search works on the parsed areas and returns the
 * same type, so its result can be drawn by the same components.
 */
import { createSearchMatcher } from '#base/text.ts'
import {
  ArrowsRightLeftIcon,
  BanknotesIcon,
  BellAlertIcon,
  ChartBarIcon,
  CreditCardIcon,
  DocumentTextIcon,
  GlobeAltIcon,
  LinkIcon,
  SparklesIcon,
} from '#locale/brivokUiIcons.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { lookUp, recordsOf, trimmedText } from '../cards/parts/cardValues.ts'

const ICONS: Record<string, Icon> = {
  banknotes: BanknotesIcon,
  arrows: ArrowsRightLeftIcon,
  document: DocumentTextIcon,
  credit_card: CreditCardIcon,
  chart: ChartBarIcon,
  link: LinkIcon,
  bell: BellAlertIcon,
  globe: GlobeAltIcon,
}

/**
 * Unknown or missing keys get the sparkles icon, so an area always has one to draw.
 */
const capabilityIcon = (key: unknown) => lookUp(ICONS, trimmedText(key)) ?? SparklesIcon

type CapabilityItem = { id: string; titulo: string; detalle: string; ejemplo: string }

/**
 * Requires all four texts to be strings, but accepts empty ones. A button with an empty example is
 * then disabled.
 */
const isCapabilityItem = (item: Record<string, unknown>): item is CapabilityItem =>
  [item.id, item.titulo, item.detalle, item.ejemplo].every((field) => typeof field === 'string')

/**
 * Drops an area without a string id and title, or without a single valid capability. An area with
 * three capabilities, one of them invalid, stays with two.
 */
export function parseCategories(list: unknown) {
  return recordsOf(list).flatMap(({ id, titulo, ...area }) => {
    const items = recordsOf(area.items).filter(isCapabilityItem)
    if (typeof id !== 'string' || typeof titulo !== 'string' || !items.length) return []
    const [resumen, ruta, rutaLabel] = [trimmedText(area.resumen), trimmedText(area.ruta), trimmedText(area.ruta_label)]
    return { id, titulo, items, icon: capabilityIcon(area.icono), resumen, ruta, rutaLabel }
  })
}

export type CapabilityCategory = ReturnType<typeof parseCategories>[number]

/**
 * Needs both a label and a prompt; the icon is optional.
 */
export function parseFeaturedPrompts(list: unknown) {
  return recordsOf(list)
    .map(({ etiqueta, prompt, icono }) => ({
      label: trimmedText(etiqueta),
      prompt: trimmedText(prompt),
      icon: capabilityIcon(icono),
    }))
    .filter(({ label, prompt }) => label && prompt)
}

/**
 * Returns the areas that match the search. If an area's own title or summary matches, all its capabilities are
 * included. Otherwise, only the matching capabilities are included.
 */
export function searchCategories(areas: CapabilityCategory[], search: string): CapabilityCategory[] {
  const matches = createSearchMatcher(search)
  return areas.flatMap((area) => {
    // `flatMap` keeps a returned object as one entry, and an empty array adds none.
    if (matches(area.titulo, area.resumen)) return area
    const items = area.items.filter(({ titulo, detalle, ejemplo }) => matches(titulo, detalle, ejemplo))
    // Copies the area with fewer items, so the caller's full list stays intact for the next
    // search.
    return items.length ? { ...area, items } : []
  })
}
