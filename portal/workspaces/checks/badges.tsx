import type { CheckRecord } from '#core/api/checkRecords.ts'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { directionLabel, useCheckTexts } from './checkLabels.ts'

const SOON_DAYS = 7

const STATE_TONES = new Map<string, PillTone>([
  ['activo', 'accent'],
  ['pendiente', 'warn'],
  ['pagado', 'ok'],
  ['rechazado', 'bad'],
])

export const checkStateTone = (group: string) => STATE_TONES.get(group) ?? 'neutral'

/** Shows the status of a check in the bank's own words, which may be long. The color depends on `group`. */
export const CheckStatusPill = ({ text, group }: { text: string; group: string }) => (
  <Pill tone={checkStateTone(group)} className="min-w-0 max-w-full shrink">
    <span title={text} className="truncate">
      {text}
    </span>
  </Pill>
)

/** Shows when a check is due. Paid checks have no badge, whatever their date. */
export function CheckDueBadge({ check: { dias_para_vencer: days, estado_grupo } }: { check: CheckRecord }) {
  const t = useCheckTexts()
  if (days == null || days > SOON_DAYS || estado_grupo === 'pagado') return null
  if (days < 0) return <Pill tone="bad">{t('chk.overdue', { n: -days })}</Pill>
  return (
    <Pill tone="warn" className={days ? undefined : 'inset-ring font-bold'}>
      {days ? t('chk.due_in', { n: days }) : t('chk.today')}
    </Pill>
  )
}

export function CheckDirectionBadge({ direction }: { direction: string | null }) {
  const t = useCheckTexts()
  return direction && <Pill tone={direction === 'recibido' ? 'ok' : 'accent'}>{directionLabel(direction, t)}</Pill>
}
