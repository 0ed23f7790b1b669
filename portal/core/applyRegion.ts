import { applyRegionLanguage } from '#locale/language.ts'
import { type Region, setRegionProvider, usableRegion } from '#locale/regions.ts'

/** From now on amounts follow this region, and so does the language of a user who has chosen none. */
export function applyRegion(region?: Region | null) {
  const usable = region && usableRegion(region)
  setRegionProvider(() => usable)
  applyRegionLanguage(region?.idioma)
}
