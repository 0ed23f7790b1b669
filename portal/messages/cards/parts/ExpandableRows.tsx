import { type MouseEvent, type ReactNode, useState } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ChevronDownIcon } from '#locale/brivokUiIcons.ts'
import { cardTexts } from '#locale/texts/cards.ts'
import { useTexts } from '#locale/translate.ts'
import { stopAutoScroll } from '../../scrollEvents.ts'

type FoldProps = { open: boolean; onChange: (open: boolean) => void; className?: string; children?: ReactNode }

/**
 * A button that unfolds or folds a part of an answer. Turns off the conversation's auto-scroll, so that the unfolded
 * part stays in view.
 */
export function FoldButton({ open, onChange, className, children }: FoldProps) {
  function toggle(event: MouseEvent<HTMLElement>) {
    stopAutoScroll(event.currentTarget)
    onChange(!open)
  }
  return (
    <ActionButton
      type="button"
      variant="ghost"
      aria-expanded={open}
      onClick={toggle}
      className={classNames('h-auto min-h-8 shrink whitespace-normal font-semibold text-accent', className)}
    >
      {children}
      <ChevronDownIcon className={classNames('transition-transform', open && 'rotate-180')} />
    </ActionButton>
  )
}

type Props<Row> = {
  rows: Row[]
  /** The number of rows that are visible while the list is folded. */
  visibleCount: number
  /** The button's label, instead of "Ver 3 más (9 en total)". */
  moreLabel?: string
  /** Shown beside the button, or alone if there is no button. */
  note?: ReactNode
  children: (shown: Row[]) => ReactNode
}

/** The first rows of a list, and a button to show the rest. */
export function ExpandableRows<Row>({ rows, visibleCount, moreLabel, note, children }: Props<Row>) {
  const t = useTexts(cardTexts)
  const [open, setOpen] = useState(false)
  const hidden = rows.length - visibleCount
  return (
    <>
      {children(open ? rows : rows.slice(0, visibleCount))}
      {(hidden > 0 || note) && (
        <div className="-mb-1.5 flex flex-wrap items-center gap-x-3 border-line border-t pt-2">
          {hidden > 0 && (
            <FoldButton
              open={open}
              onChange={setOpen}
              className={classNames('not-aria-expanded:print:inline-flex', note ? '-ml-3' : 'flex-1')}
            >
              {open ? t('card.less') : (moreLabel ?? t('card.more', { hidden, total: rows.length }))}
            </FoldButton>
          )}
          {note && <p className="ml-auto py-1 text-muted text-note">{note}</p>}
        </div>
      )}
    </>
  )
}
