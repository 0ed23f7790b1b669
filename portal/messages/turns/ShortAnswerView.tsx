import { type ReactNode, useRef, useState } from 'react'
import { useMediaQuery } from '#base/useMediaQuery.ts'
import { ChevronDownIcon, ChevronUpIcon } from '#locale/brivokUiIcons.ts'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'
import { stopAutoScroll } from '../scrollEvents.ts'

/**
 * Matches a phone, also if it is held sideways. For that, checks the size of the device: the window of a tablet is just
 * as low while its keyboard is open.
 */
const COMPACT_SCREEN_QUERY = '(max-width: 767px), (max-device-width: 500px), (max-device-height: 500px)'

const isLongText = (text: string) => text.length > 1800 || text.split('\n').length > 32

/**
 * Returns the beginning of an answer without Markdown. Keeps numbers apart: the cells "|12|500|" must not become
 * "12500", nor the calculation "12*500".
 */
function excerptOf(text: string): string {
  return text
    .replace(/\[([^\]]*)\]\([^)]*\)/g, '$1')
    .replace(/^[\s|:-]+$/gm, '')
    .replace(/^[ #>]+|`/gm, '')
    .replace(/\|/g, ' ')
    .replace(/(?<![\p{L}\d)])\*|\*(?![\p{L}\d(])/gu, '')
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, 360)
}

type Props = { text: string; live?: boolean; children: ReactNode }

/** Folds a long answer on a small screen when it is complete. */
export function ShortAnswerView({ text, live = false, children }: Props) {
  const t = useTexts(messageTexts)
  const compact = useMediaQuery(COMPACT_SCREEN_QUERY)
  const view = useRef<HTMLDivElement>(null)
  const [unfolded, setUnfolded] = useState(false)
  const foldable = compact && !live && isLongText(text)

  function toggle() {
    stopAutoScroll(view.current)
    setUnfolded(!unfolded)
    requestAnimationFrame(() => view.current?.scrollIntoView({ block: unfolded ? 'nearest' : 'start' }))
  }

  return (
    <div ref={view} className="scroll-mt-4">
      {foldable && !unfolded ? (
        <div className="rounded-card border border-line bg-surface p-4">
          <p className="text-caption text-muted">{t('msg.excerpt')}</p>
          <p className="mt-1.5 line-clamp-5 text-reading">{excerptOf(text)}…</p>
        </div>
      ) : (
        children
      )}
      {foldable && (
        <button
          type="button"
          aria-expanded={unfolded}
          onClick={toggle}
          className="flex min-h-11 items-center gap-1.5 font-semibold text-accent"
        >
          {t(unfolded ? 'msg.show_less' : 'msg.read_whole')}
          {unfolded ? <ChevronUpIcon /> : <ChevronDownIcon />}
        </button>
      )}
    </div>
  )
}
