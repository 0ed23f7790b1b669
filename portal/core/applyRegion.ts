import { adoptLanguage } from '#locale/language.ts'
import { type Region, replaceInvalidRegionValues, setRegionProvider } from '#locale/regions.ts'

/**
 * Sets the region for formatting amounts. If the region's language is not Spanish, also switches to that language,
 * unless the user has chosen one.
 */
export function applyRegion(region?: Region | null) {
  const usable = region && replaceInvalidRegionValues(region)
  setRegionProvider(() => usable)
  adoptLanguage(region?.idioma)
}
