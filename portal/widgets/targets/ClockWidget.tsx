import { useMemo } from 'react'
import { useNow } from '#base/useNow.ts'
import type { ClockData } from '#core/api/treasuryRecords.ts'
import { isValidDay } from '#locale/calendar.ts'
import { numberLocale, useLanguage } from '#locale/language.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { clockZoneLabel, HOME_ZONE, knownTimeZones, parseClockTarget, splitRemainingTime } from './clockRules.ts'

function ZoneClock({ timeZone, now }: { timeZone: string; now: number }) {
  const locale = numberLocale(useLanguage())
  const { time, date } = useMemo(
    () => ({
      time: new Intl.DateTimeFormat(locale, { timeZone, hour: '2-digit', minute: '2-digit', hourCycle: 'h23' }),
      date: new Intl.DateTimeFormat(locale, { timeZone, weekday: 'short', day: 'numeric', month: 'short' }),
    }),
    [locale, timeZone],
  )
  return (
    <li className="py-2.5 first:pt-0 last:pb-0">
      <p className="flex justify-between gap-2 text-muted text-note">
        <span title={timeZone} className="truncate font-semibold">
          {clockZoneLabel(timeZone)}
        </span>
        <span className="whitespace-nowrap">{date.format(now)}</span>
      </p>
      <p role="timer" className="figures text-figure">
        {time.format(now)}
        <span className="font-medium text-card text-muted">:{new Date(now).toISOString().slice(17, 19)}</span>
      </p>
    </li>
  )
}

function Countdown({ target, withTime, now }: { target: number; withTime: boolean; now: number }) {
  const t = useTexts(widgetTexts)
  const style = { timeZone: HOME_ZONE, dateStyle: 'medium', timeStyle: withTime ? 'short' : undefined } as const
  return (
    <div>
      <p role="timer" className="figures flex flex-wrap items-baseline gap-x-3 text-figure">
        {target <= now
          ? t('w.clock_passed')
          : splitRemainingTime(target - now).map(([figure, unit]) => (
              <span key={unit} className={unit === 'd' ? 'text-display' : undefined}>
                {figure} <span className="font-medium text-card text-muted">{unit}</span>
              </span>
            ))}
      </p>
      <p className="mt-1 text-muted text-note">
        {t('w.clock_due')}: {new Date(target).toLocaleString(numberLocale(t.language), style)}
      </p>
    </div>
  )
}

export function ClockWidget({ d: payload }: { d?: ClockData }) {
  const now = useNow()
  const zones = useMemo(() => knownTimeZones(payload?.zonas), [payload?.zonas])
  const goal = payload?.objetivo?.trim() ?? ''
  const target = parseClockTarget(goal)
  if (target !== undefined) return <Countdown target={target} withTime={!isValidDay(goal)} now={now} />
  return (
    <ul className="divide-y divide-line">
      {zones.map((zone) => (
        <ZoneClock key={zone} timeZone={zone} now={now} />
      ))}
    </ul>
  )
}
