import { createPortal } from 'react-dom'
import { classNames } from '#core/ui/classNames.ts'
import type { VistaNotice } from './vistaBridge.ts'

const TONE_CLASSES = {
  info: 'bg-surface text-ink',
  ok: 'bg-ok-soft text-ok',
  warn: 'bg-warn-soft text-warn',
  bad: 'bg-bad-soft text-bad',
}
const BOX = 'wrap-anywhere animate-pop-in rounded-control px-3.5 py-2.5 font-medium text-compact shadow-float'

/**
 * Shows a message from a page. Always renders the live region, because screen readers ignore text that appears at the
 * same time as its live region.
 */
export const PageNotice = ({ notice }: { notice?: VistaNotice }) =>
  createPortal(
    <div aria-live="polite" className="pointer-events-none fixed right-5 bottom-5 z-tooltip ml-5 max-w-sm print:hidden">
      {notice && (
        <p role="status" lang="es" className={classNames(BOX, TONE_CLASSES[notice.tone])}>
          {notice.message}
        </p>
      )}
    </div>,
    document.body,
  )
