import { adoptLanguage } from '#locale/language.ts'
import { type Region, setRegionProvider } from '#locale/regions.ts'

/** From now on amounts follow this region, and so does the language of a user who has chosen none. */
export function applyRegion(region?: Region | null) {
  setRegionProvider(region ? () => region : undefined)
  adoptLanguage(region?.idioma)
}
