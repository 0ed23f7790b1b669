import { type Language, pickByLanguage } from '#locale/language.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { textsIn } from '#locale/translate.ts'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** Each group with the number of days before today's midnight at which it begins. */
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
  const midnight = new Date(now).setHours(0, 0, 0, 0)
  const groupOf = ({ created_at }: Conversation) =>
    DAY_GROUPS.find(([, days]) => created_at >= midnight - days * DAY)?.[0] ?? 'nav.anteriores'
  const groups = Map.groupBy(conversations, groupOf)
  return DAY_GROUPS.flatMap(([title]) => {
    const members = groups.get(title)
    return members ? [[t(title), members]] : []
  })
}

export function relativeAge(timestamp: number, language: Language, now: number): string {
  const age = now - timestamp
  const counted = (unit: number, name: string, english = name) =>
    `${Math.max(1, Math.floor(age / unit))} ${language === 'en' ? english : name}`
  if (age < MINUTE) return pickByLanguage(language, 'ahora', 'now', 'agora')
  if (age < HOUR) return counted(MINUTE, 'min')
  if (age < DAY) return counted(HOUR, 'h')
  if (age < 14 * DAY) return counted(DAY, 'd')
  if (age < 30 * DAY) return counted(7 * DAY, 'sem', 'w')
  if (age < 360 * DAY) return counted(30 * DAY, 'mes', 'mo')
  return counted(365 * DAY, 'a', 'y')
}
