/*
 * Adds up the usage of all model calls of an answer for a small pill, and lists the single calls
 * in its tooltip.
 */
import type { AssistantMessage } from '#conversations/messageTypes.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { answerFooterTexts } from '#locale/texts/answerFooter.ts'
import { useTexts } from '#locale/translate.ts'

/** Shows how many tokens an answer used, and which share of its input came from the model's cache. */
export function UsagePill({ msg, test }: { msg: AssistantMessage; test?: boolean }) {
  const t = useTexts(answerFooterTexts)
  const calls = msg.usage ?? []
  if (!calls.length) return null
  // A call that lacks a field counts as 0.
  const total = (field: 'input' | 'cached' | 'output') => calls.reduce((sum, call) => sum + (call[field] ?? 0), 0)
  // The check avoids dividing by zero. With 2,500 cached of 10,000 input tokens this gives 25.
  // Cached tokens count as part of the input, so the pill's total adds only input and output.
  const cacheShare = total('input') ? Math.round((100 * total('cached')) / total('input')) : 0
  const lines = calls.map(({ input, cached, output, ms }, index) =>
    t('usage.call', {
      n: index + 1,
      input: formatNumber(input ?? 0),
      cached: formatNumber(cached ?? 0),
      output: formatNumber(output ?? 0),
      seconds: formatNumber((ms ?? 0) / 1000, 1),
    }),
  )
  return (
    <span title={lines.join('\n')} className="figures ml-1 rounded-full bg-soft px-2 py-0.5 font-medium text-pill">
      {test ? 'test' : t('usage.label')} {formatNumber(total('input') + total('output'))} tok · {cacheShare}%
    </span>
  )
}
