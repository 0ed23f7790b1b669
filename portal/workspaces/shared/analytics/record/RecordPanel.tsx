import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { escapeSendingCells } from '#base/copiedFormulas.ts'
import { classNames } from '#core/ui/classNames.ts'
import { CopyButton } from '#kit/actions/CopyButton.tsx'
import { shadeScrollEdges } from '#kit/lists/shadeScrollEdges.ts'
import { EmptyState, ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'
import { CsvButton } from './CsvButton.tsx'
import type { CsvFile } from './exports.ts'

type Parts<Detail> = {
  title: (record: Detail) => ReactNode
  /** Small chips beside the title. Empty ones are left out. */
  facts?: (record: Detail) => Array<string | false | null | undefined>
  /** Returns the text for the clipboard. See `formatRowsForClipboard`. */
  copy: (record: Detail) => string
  copyLabel?: string
  copiedMs?: number
  csv?: (record: Detail) => CsvFile
  csvLabel?: string
  /** More buttons, beside those for copying and downloading. */
  actions?: (record: Detail) => ReactNode
  children: (record: Detail) => ReactNode
}

/**
 * A record that is fetched from the server. `failed` is the error message. Without it, the server's own error text is
 * shown.
 */
type QueriedRecord<Detail> = {
  query: UseQueryResult<Detail>
  failed?: string
  empty?: string
  isEmpty?: (record: Detail) => boolean
}

/** Either the query of the record, or the `record` itself if the table row already contains all of it. */
type RecordSource<Detail> = QueriedRecord<Detail> | { record: Detail }

function RecordContent<Detail>({ record, facts, csv, copiedMs = 1500, ...parts }: Parts<Detail> & { record: Detail }) {
  return (
    <div className="grid grid-cols-1 gap-3 @lg:px-4.5 px-3 pt-1 pb-4">
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
        {/* In a wide panel, the chips wrap beside the buttons. Otherwise the buttons would be alone on a second
            line. */}
        <div className="flex min-w-0 @2xl:flex-1 flex-wrap items-center gap-x-3 gap-y-2">
          <div className="flex min-w-0 flex-wrap items-center gap-2 font-semibold text-card">{parts.title(record)}</div>
          <ul className="flex flex-wrap gap-1.5 text-caption text-muted tabular-nums empty:hidden">
            {facts?.(record).map(
              (fact) =>
                fact && (
                  <li key={fact} className="rounded-full border bg-surface px-2.25 py-0.5">
                    {fact}
                  </li>
                ),
            )}
          </ul>
        </div>
        <div className="@lg:ml-auto flex flex-wrap items-center gap-2 print:hidden">
          <CopyButton
            showLabel
            label={parts.copyLabel}
            shownMs={copiedMs}
            text={() => escapeSendingCells(parts.copy(record))}
          />
          {csv && <CsvButton label={parts.csvLabel} file={() => csv(record)} />}
          {parts.actions?.(record)}
        </div>
      </div>
      {parts.children(record)}
    </div>
  )
}

/** The details that are shown below an open table row. */
export function RecordPanel<Detail>(props: Parts<Detail> & RecordSource<Detail>) {
  const t = useTexts(analyticsTexts)
  if ('record' in props) return <RecordContent {...props} />
  const { query, failed, empty, isEmpty } = props
  if (!query.isEnabled && !query.data) return <EmptyState>{t('an.preview')}</EmptyState>
  return (
    <ScreenState
      query={query}
      failed={failed}
      empty={empty}
      isEmpty={isEmpty}
      loading={<TableSkeleton rows={3} cols={4} />}
    >
      {(record) => <RecordContent {...props} record={record} />}
    </ScreenState>
  )
}

/** Places `RecordFigure`s in rows, with as many in each row as fit. */
export const RecordFigures = ({ children }: { children: ReactNode }) => (
  <dl className="flex flex-wrap gap-2">{children}</dl>
)

type FigureProps = { label: string; note?: ReactNode; wide?: boolean; className?: string; children: ReactNode }

export function RecordFigure({ label, note, wide, className, children }: FigureProps) {
  return (
    <div
      className={classNames('rounded-control border bg-surface px-3 py-2', wide ? 'grow-2 basis-72' : 'grow basis-36')}
    >
      <dt className="text-caption text-muted">{label}</dt>
      <dd className={classNames('font-semibold text-card tabular-nums', className)}>{children}</dd>
      {note && <dd className="text-caption text-muted tabular-nums">{note}</dd>}
    </div>
  )
}

/** `aside` is shown at the right of the title, for example a total or a state. */
type BoxProps = { title: string; aside?: ReactNode; children: ReactNode }

export function RecordBox({ title, aside, children }: BoxProps) {
  return (
    <div className="overflow-clip rounded-control border bg-surface">
      <div className="flex flex-wrap items-center justify-between gap-x-3 border-b px-3 py-2 font-semibold">
        <p>{title}</p>
        {aside}
      </div>
      {children}
    </div>
  )
}

/** The text in a `RecordBox` that has nothing to list. */
export const EmptyBoxText = ({ children }: { children: string }) => <p className="px-3 py-2.5 text-muted">{children}</p>

/**
 * A box for the lines of a record. A long list scrolls, and its last visible lines fade out while there are more below.
 */
export function RecordLines({ children, ...head }: BoxProps) {
  return (
    <RecordBox {...head}>
      <section
        ref={shadeScrollEdges}
        aria-label={head.title}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: keyboard users must be able to scroll it
        tabIndex={0}
        className="data-more-below:mask-b-from-75% max-h-52 overflow-y-auto -outline-offset-2 print:mask-none print:max-h-none"
      >
        {children}
      </section>
    </RecordBox>
  )
}
