import { joinFacts } from '#base/text.ts'
import { asNumber } from '#base/values.ts'
import type { chatTexts } from '#locale/texts/chat.ts'
import type { TextKey, Translator } from '#locale/translate.ts'

export type ChatTextKey = TextKey<typeof chatTexts>

/** "0 enviados · 2 no se envían": the first count is said even when it is 0. */
export function outcomeCounts(t: Translator<typeof chatTexts>, counts: Array<[count: unknown, words: ChatTextKey]>) {
  return joinFacts(
    ...counts.map(([value, words], place) => {
      const count = asNumber(value) ?? 0
      return (place === 0 || count !== 0) && `${count} ${t(words)}`
    }),
  )
}
