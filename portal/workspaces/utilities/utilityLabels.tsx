/*
 * Supplies the texts, the counted nouns and the state pill that the views of utility bills share.
 */
import type { UtilityState } from '#core/api/billRecords.ts'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { utilitiesTexts } from '#locale/texts/utilities.ts'
import { useTexts } from '#locale/translate.ts'
import { pluralize } from '../shared/pluralize.ts'

export const useUtilitiesTexts = () => useTexts(utilitiesTexts)
export type UtilitiesTexts = ReturnType<typeof useUtilitiesTexts>

export const formatBillCount = (count: number, t: UtilitiesTexts) =>
  pluralize(count, t('utilities.bill'), t('sp.facturas'))
export const formatProviderCount = (count: number, t: UtilitiesTexts) =>
  pluralize(count, t('utilities.provider'), t('utilities.providers'))

const TONES: Record<UtilityState, PillTone> = { vencida: 'bad', por_vencer: 'warn', vigente: 'ok', sin_dato: 'neutral' }

export function StatePill({ state }: { state: UtilityState }) {
  const t = useUtilitiesTexts()
  // The type is not checked at run time, so data may hold another state. Such a state is shown as
  // `sin_dato`, since it would have no tone here. `Object.hasOwn` also rejects inherited names
  // such as `toString`, which `in` would accept.
  const known = Object.hasOwn(TONES, state) ? state : 'sin_dato'
  return <Pill tone={TONES[known]}>{t(`sp.${known}`)}</Pill>
}
