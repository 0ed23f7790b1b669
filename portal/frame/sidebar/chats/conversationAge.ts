/*
 * Turns timestamps into the day headings and short ages of the chat list. Both functions take the
 * current time as an argument, so the caller decides when their results change.
 */
import { DAY_MS, HOUR_MS, MINUTE_MS } from '#locale/calendar.ts'
import { type Language, pickByLanguage } from '#locale/language.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { textsIn } from '#locale/translate.ts'

/** Each group, and how many days before today's midnight it begins. */
const DAY_GROUPS = [
  ['nav.hoy', 0],
  ['nav.ayer', 1],
  ['nav.ultimos7', 7],
  ['nav.anteriores', Number.POSITIVE_INFINITY],
] as const

export function groupConversationsByDay<Conversation extends { created_at: number }>(
  conversations: Conversation[],
  language: Language,
  now: number,
): Array<[title: string, conversations: Conversation[]]> {
  const t = textsIn(language, navTexts)
  // Negative hours roll back over calendar days in local time, so a day of 23 or 25 hours still
  // counts as one.
  const midnight = (daysAgo: number) => new Date(now).setHours(-24 * daysAgo, 0, 0, 0)
  // Infinity gives an invalid date, and a comparison with NaN is false. The oldest conversations
  // therefore get their group from the fallback.
  const groupOf = ({ created_at }: Conversation) =>
    DAY_GROUPS.find(([, days]) => created_at >= midnight(days))?.[0] ?? 'nav.anteriores'
  const groups = Map.groupBy(conversations, groupOf)
  // Following DAY_GROUPS fixes the order of the headings, and groups without members are left out.
  return DAY_GROUPS.flatMap(([title]) => {
    const members = groups.get(title)
    return members ? [[t(title), members]] : []
  })
}

export function relativeAge(timestamp: number, language: Language, now: number): string {
  const age = now - timestamp
  // The minimum of 1 matters from 360 to 364 days, where the division by 365 rounds down to 0.
  const formatUnits = (unit: number, name: string, english = name) =>
    `${Math.max(1, Math.floor(age / unit))} ${language === 'en' ? english : name}`
  if (age < MINUTE_MS) return pickByLanguage(language, 'ahora', 'now', 'agora')
  if (age < HOUR_MS) return formatUnits(MINUTE_MS, 'min')
  if (age < DAY_MS) return formatUnits(HOUR_MS, 'h')
  if (age < 14 * DAY_MS) return formatUnits(DAY_MS, 'd')
  if (age < 30 * DAY_MS) return formatUnits(7 * DAY_MS, 'sem', 'w')
  if (age < 360 * DAY_MS) return formatUnits(30 * DAY_MS, 'mes', 'mo')
  return formatUnits(365 * DAY_MS, 'a', 'y')
}
