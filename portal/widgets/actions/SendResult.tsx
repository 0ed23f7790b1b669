/*
 * Summarizes the outcome of a dry run or a real sending as a short list of counts, followed by a
 * few reasons for rows that failed or were skipped. `simulado` decides which counts are used. If
 * no count is above zero, a single sentence replaces both lists. The result is also announced to
 * screen readers.
 */
import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import type { WidgetSendResult } from '#core/api/boardRecords.ts'
import { widgetActionTexts } from '#locale/texts/widgetActions.ts'
import { useTexts } from '#locale/translate.ts'
import { formatCount } from '../valueFormats.ts'

/**
 * Each entry holds the field of the result, its text key and its color class.
 */
const ERROR_COUNT = ['errores', 'send.errors', 'text-bad'] as const
/**
 * The order matters: the first entry is the main count, shown in bold and kept at 0.
 */
const DRY_RUN_COUNTS = [
  ['listos', 'send.ready', ''],
  ['ya_enviados', 'send.already', 'text-muted'],
  ['omitidos', 'send.skipped', 'text-warn'],
  ERROR_COUNT,
] as const
const SENT_COUNTS = [
  ['enviados', 'send.sent', 'text-ok'],
  ['duplicados', 'send.dup', 'text-muted'],
  ERROR_COUNT,
] as const
const MAX_REASONS = 3

export function SendResult({ result }: { result: WidgetSendResult }) {
  const t = useTexts(widgetActionTexts)
  // Looks at both lists, whatever the kind of result. A dry run with 0 `listos` and 2 `omitidos`
  // has rows, so it shows both numbers.
  const hasRows = [...DRY_RUN_COUNTS, ...SENT_COUNTS].some(([count]) => result[count])
  // Always show the first count, even if it is 0: it says how many rows would be or were sent.
  const lines = [...(result.simulado ? DRY_RUN_COUNTS : SENT_COUNTS)].filter(
    ([count], index) => !index || result[count],
  )
  // Rows in other states need no explanation. Four failed rows give three reasons, and the error
  // count still says 4.
  const reasons = result.detalle?.filter(({ estado }) => ['error', 'omitido'].includes(estado)).slice(0, MAX_REASONS)
  return (
    <div role="status">
      <div ref={announceToScreenReaders} className="rounded-control bg-soft px-3.5 py-3">
        {hasRows ? (
          <ul className="space-y-1">
            {lines.map(([count, label, tone], index) => (
              <li key={count} className={tone}>
                <span className={index ? 'figures' : 'figures font-bold'}>{formatCount(result[count] ?? 0)}</span>{' '}
                {t(label)}
              </li>
            ))}
          </ul>
        ) : (
          <p className="text-muted">{t('send.nothing')}</p>
        )}
        {hasRows && Boolean(reasons?.length) && (
          <ul className="wrap-anywhere mt-2.5 space-y-1 border-t pt-2.5 text-caption text-muted">
            {reasons?.map(({ documento, detalle }, index) => (
              <li key={index}>
                {documento}: {detalle}
              </li>
            ))}
          </ul>
        )}
      </div>
    </div>
  )
}
