// The texts below the name of a channel or of a scheduled report.
import { joinWithDots } from '#base/text.ts'
import type { Channel, ScheduledReport } from '#core/api/channelRecords.ts'
import { formatHour } from '#locale/formatDates.ts'
import { translateIfKnown } from '#locale/translate.ts'
import type { ChannelTextKey, ChannelTranslator } from './channelKinds.ts'

/**
 * The keys are plain strings, so an id from the server that is not listed here still compiles.
 * `translateId` then shows the id itself.
 */
const REPORT_FREQUENCIES: Record<string, ChannelTextKey> = {
  diaria: 'ch.freq_daily',
  semanal: 'ch.freq_weekly',
  mensual: 'ch.freq_monthly',
}
const REPORT_PERIODS: Record<string, ChannelTextKey> = {
  ayer: 'ch.per_prev_day',
  ultimos_7: 'ch.per_last7',
  semana_anterior: 'ch.per_last_week',
  mes_actual: 'ch.per_month',
  mes_anterior: 'ch.per_last_month',
  ultimos_30: 'ch.per_last30',
}

/**
 * The summary hour is added as a last part of its own and only if `resumen` is among the events.
 */
export function describeEvents(
  { eventos, hora_resumen }: Channel,
  eventNames: Record<string, string>,
  t: ChannelTranslator,
) {
  if (eventos.length === 0) return t('ch.no_alerts')
  // The portal's translation wins over the server's name, and the bare id is the last resort.
  // `joinWithDots` leaves out the `false` that results when there is no summary.
  return joinWithDots(
    ...eventos.map((id) => translateIfKnown(`ch.ev_${id}`, t.language) ?? eventNames[id] ?? id),
    eventos.includes('resumen') && t('ch.summary_at', { hour: formatHour(hora_resumen) }),
  )
}

export function describeSchedule(
  { frecuencia, dia, hora, periodo, canales, drive }: ScheduledReport,
  t: ChannelTranslator,
) {
  const translateId = (table: Record<string, ChannelTextKey>, id: string) => (table[id] ? t(table[id]) : id)
  // Weekly reports count days from 1 for Monday to 7 for Sunday, and monthly ones show the number,
  // such as "día 15". For other frequencies `day` is falsy, and the brackets are left out even if
  // `dia` is set.
  const day =
    frecuencia === 'semanal'
      ? translateIfKnown(`ch.weekday_${dia}`, t.language)
      : frecuencia === 'mensual' && dia && `${t('ch.day_n')} ${dia}`
  // The Drive folder is listed like one more channel. Without channels and folder this is an empty
  // string, which drops the "sent to" part below.
  const names = [...canales, ...(drive ? [`Drive (${drive})`] : [])].join(', ')
  return joinWithDots(
    `${translateId(REPORT_FREQUENCIES, frecuencia)}${day ? ` (${day})` : ''} ${t('ch.at')} ${formatHour(hora)}`,
    translateId(REPORT_PERIODS, periodo),
    names && t('ch.sent_to', { names }),
  )
}

/**
 * Returns the names of the reports that are sent to a channel, separated by commas. A report stores the names of its
 * channels, not their ids.
 */
export const getReportNamesFor = (channelName: string, reports: ScheduledReport[]) =>
  reports
    .filter(({ canales }) => canales.includes(channelName))
    .map(({ nombre }) => nombre)
    .join(', ')
