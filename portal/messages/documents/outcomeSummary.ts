import { joinWithDots } from '#base/text.ts'
import { asNumber } from '#base/values.ts'
import { cardTexts } from '#locale/texts/cards.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { type TextKey, useTexts } from '#locale/translate.ts'

export type ChatTextKey = TextKey<typeof chatTexts>

const SINGULAR_LABELS: Partial<Record<ChatTextKey, TextKey<typeof cardTexts>>> = {
  'chat.cierran': 'card.single_checks_out',
  'chat.listos_enviar': 'card.single_ready',
  'chat.no_envian': 'card.single_not_sent',
  'chat.ya_enviados': 'card.single_already_sent',
  'chat.enviados': 'card.single_sent',
  'chat.ya_cargados': 'card.single_already_there',
  'chat.ya_enviados_antes': 'card.single_sent_before',
}

/**
 * Returns a line such as "0 enviados · 2 no se envían". A count of 0 is omitted, except for the first one. An unknown
 * count is always omitted.
 */
export function useOutcomeSummary(counts: Array<[count: unknown, label: ChatTextKey]>) {
  const t = useTexts(chatTexts, cardTexts)
  return joinWithDots(
    ...counts.map(([value, label], index) => {
      const count = asNumber(value)
      return (
        (index === 0 ? count !== undefined : Boolean(count)) &&
        `${count} ${t((count === 1 && SINGULAR_LABELS[label]) || label)}`
      )
    }),
  )
}
