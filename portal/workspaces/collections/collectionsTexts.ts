/*
 * Gives the collections workspace one translation function for its own texts and the shared
 * analytics texts.
 */
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { collectionsTexts } from '#locale/texts/collections.ts'
import { useTexts } from '#locale/translate.ts'

export const useCollectionsTexts = () => useTexts(analyticsTexts, collectionsTexts)
export type CollectionsTexts = ReturnType<typeof useCollectionsTexts>
