/*
 * Provides the building blocks of the row under a turn: the row itself, its small icon buttons,
 * the copy button and the time. The row relies on an ancestor with the class `group/turn` to
 * notice hover and focus.
 */
import type { ComponentProps } from 'react'
import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { CopiedStatus } from '#kit/actions/CopiedStatus.tsx'
import { useCopy } from '#kit/actions/useCopy.ts'
import { CheckIcon, CopyIcon } from '#locale/brivokUiIcons.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'

/**
 * With a mouse, the row is visible only while the pointer or the focus is in the turn, or while the row contains an
 * expanded button or an element with `data-keeps-row`. Its space is always reserved.
 */
const HIDDEN_UNTIL_HOVER =
  'transition-opacity md:pointer-fine:not-group-hover/turn:not-group-focus-within/turn:not-has-aria-expanded:not-has-data-keeps-row:opacity-0'

/**
 * `pinned` is taken out of the props so that it does not reach the DOM element.
 */
export function TurnActionRow({ pinned, className, ...props }: ComponentProps<'footer'> & { pinned?: boolean }) {
  const rowClass = 'flex min-h-7 flex-wrap items-center gap-x-0.5 text-caption text-muted print:hidden'
  return <footer className={classNames(rowClass, !pinned && HIDDEN_UNTIL_HOVER, className)} {...props} />
}

export function TurnActionButton({ className, ...props }: ComponentProps<typeof IconButton>) {
  // `title` comes before the spread, so a caller can replace it, while a caller's `className` is
  // added to the default one.
  return <IconButton title={props.label} className={classNames('md:size-7 [&_svg]:size-4', className)} {...props} />
}

/**
 * `toHtml` runs only on a click, and its promise goes to `copy` without being awaited here.
 * Without `toHtml`, only the plain text is passed.
 */
export function CopyMessageButton({ text, toHtml }: { text: string; toHtml?: (text: string) => Promise<string> }) {
  const t = useTexts(commonTexts)
  const { copied, failed, copy } = useCopy()
  return (
    <>
      <TurnActionButton label={t(copied ? 'c.copiado' : 'c.copiar')} onClick={() => copy(text, toHtml?.(text))}>
        {copied ? <CheckIcon className="text-ok" /> : <CopyIcon />}
      </TurnActionButton>
      {copied && <CopiedStatus>{t('c.copiado')}</CopiedStatus>}
      {failed && (
        <span role="alert" className="px-1 text-bad">
          {t('c.copiar_fallo')}
        </span>
      )}
    </>
  )
}

export function TurnTime({ at }: { at?: number }) {
  // Undefined, zero, negative and `NaN` times all end up as `MISSING`.
  const dateAndTime = typeof at === 'number' && at > 0 ? formatDateTime(at) : MISSING
  // Has to come before the markup, because `toISOString` throws on an invalid date.
  if (!at || dateAndTime === MISSING) return null
  // Shows only the last five characters, such as "14:05", and the full date on hover. This needs
  // `formatDateTime` to end with the hours and minutes.
  return (
    <time dateTime={new Date(at).toISOString()} title={dateAndTime} className="figures">
      {dateAndTime.slice(-'00:00'.length)}
    </time>
  )
}
