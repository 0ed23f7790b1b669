/*
 * Finds how to show a platform: its logo, or the icon and label of its kind, or its initials.
 * Lookup tables are built once from INSTITUTIONS when the module loads, and the functions only
 * read them. A logo is searched by exact name first and then by a normalized form, so codes and
 * names typed by users both work. A missing logo or label comes back as undefined and the caller
 * picks the substitute, while a missing icon is replaced here.
 */
import { foldForSearch } from '#base/text.ts'
import { asText } from '#base/values.ts'
import {
  BuildingLibraryIcon,
  ConnectionIcon,
  CreditCardIcon,
  ShoppingBagIcon,
  Squares2X2Icon,
  TaxesIcon,
} from './brivokUiIcons.ts'
import { INSTITUTIONS } from './institutions.ts'
import { pickByLanguage } from './language.ts'
import type { Icon } from './lineIcon.tsx'

/**
 * platformLogoUrl does not fall back to this path by itself; it returns undefined, so a caller
 * that wants the default image has to choose it.
 */
export const DEFAULT_LOGO_URL = '/entidades/default.png'

/**
 * Folding must come before the replacement, because the pattern deletes any capital or accented
 * letter that is still there. Spaces, dots and hyphens go too, so "MERCADO-PAGO" and "MercadoPago"
 * end up as the same key.
 */
export const normalizeInstitutionName = (name: string) => foldForSearch(name).replace(/[^a-z0-9]/g, '')

/**
 * Keys are the names exactly as written in INSTITUTIONS. If two institutions list the same name,
 * the later one wins, as a Map keeps the last value for a key.
 */
export const INSTITUTION_LOGOS: ReadonlyMap<string, string> = new Map(
  INSTITUTIONS.flatMap(({ file, names }) => names.map((name) => [name, file] as const)),
)

/**
 * Names are normalized here but aliases are stored as they are. An alias must therefore already
 * consist of lower-case a-z and digits: one with a space, capital or accent could not equal a
 * normalized name and would not be found.
 */
export const INSTITUTION_ALIASES: ReadonlyMap<string, string> = new Map(
  INSTITUTIONS.flatMap(({ file, names, aliases = [] }) =>
    [...names.map(normalizeInstitutionName), ...aliases].map((alias) => [alias, file] as const),
  ),
)

/**
 * A kind without an entry here gets ConnectionIcon from platformKindIcon. Keep the keys in step
 * with KIND_LABELS, or a kind will have an icon of its own but no label, or the reverse.
 */
export const KIND_ICONS: ReadonlyMap<string, Icon> = new Map([
  ['bank', BuildingLibraryIcon],
  ['acquirer', CreditCardIcon],
  ['delivery', ShoppingBagIcon],
  ['erp', Squares2X2Icon],
  ['fiscal', TaxesIcon],
])

/**
 * The order Spanish, English, Portuguese matters: platformKindLabel spreads the tuple into the
 * arguments of pickByLanguage, so swapped entries would show the wrong language without a type
 * error.
 */
export const KIND_LABELS: ReadonlyMap<string, [es: string, en: string, pt: string]> = new Map([
  ['bank', ['Banco', 'Bank', 'Banco']],
  ['acquirer', ['Adquirente', 'Acquirer', 'Adquirente']],
  ['delivery', ['Delivery', 'Delivery', 'Delivery']],
  ['erp', ['ERP', 'ERP', 'ERP']],
  ['fiscal', ['Organismo fiscal', 'Tax agency', 'Órgão fiscal']],
])

/**
 * Returns the URL of a platform's logo. `name` is the platform's code, or a name as users write it, such as "Banco
 * Santander Río".
 */
export function platformLogoUrl(name?: string | null): string | undefined {
  // Null, undefined and an empty name stop here, before the normalizer, which needs a string.
  if (!name) return undefined
  // The exact name goes first, so two institutions whose names normalize alike can still be told
  // apart by their precise spelling.
  const file = INSTITUTION_LOGOS.get(name) ?? INSTITUTION_ALIASES.get(normalizeInstitutionName(name))
  // An unknown name leaves file undefined, and && returns that instead of a URL ending in
  // "undefined.png".
  return file && `/entidades/${file}.png`
}

/**
 * Null, undefined and unknown kinds all end at ConnectionIcon, so a caller can render the result
 * without checking it.
 */
export const platformKindIcon = (kind?: string | null): Icon => KIND_ICONS.get(kind ?? '') ?? ConnectionIcon

export function platformKindLabel(kind: string | null | undefined, language = 'es'): string | undefined {
  const label = KIND_LABELS.get(kind ?? '')
  // The check on label is needed because spreading undefined into arguments throws. For "fiscal"
  // and "en" the call receives the three texts in tuple order and gives "Tax agency".
  return label && pickByLanguage(language, ...label)
}

/**
 * Takes the first two characters of the name, not the first letter of two words: " banco nación "
 * gives "BA". Spreading the string splits it by code point, so a character made of two UTF-16
 * units is not cut in half. A blank name gives an empty string.
 */
export const platformInitials = (name: string) => [...asText(name).trim()].slice(0, 2).join('').toUpperCase()
