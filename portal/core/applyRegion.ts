import { adoptLanguage } from '#locale/language.ts'
import { type Region, repairRegion, setRegionProvider } from '#locale/regions.ts'

/** Sets the region for formatting amounts. Its language is used too, unless the user has chosen one. */
export function applyRegion(region?: Region | null) {
  const usable = region && repairRegion(region)
  setRegionProvider(() => usable)
  adoptLanguage(region?.idioma)
}
