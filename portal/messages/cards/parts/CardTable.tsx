import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { shadeScrollEdges } from '#kit/lists/shadeScrollEdges.ts'

type BoxProps = { label: string; className?: string; children: ReactNode }

// A shadow at the bottom. Without it, a list that is cut off between two rows would look complete.
const MORE_BELOW = 'data-more-below:shadow-[inset_0_-16px_12px_-12px_var(--side-shade)]'

/** A scrolling part of a card. It can be scrolled by keyboard, and is printed completely. */
export function ScrollBox({ label, className, children }: BoxProps) {
  return (
    <section
      ref={shadeScrollEdges}
      aria-label={label}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard must be able to scroll it
      tabIndex={0}
      className={classNames('relative overflow-auto print:max-h-none', MORE_BELOW, className)}
    >
      {children}
    </section>
  )
}

type CardColumn = { name: string; figure?: boolean }

type Props = { label: string; columns: CardColumn[]; rows: ReactNode[][]; className?: string }

const CELL = '@max-md:px-1.5 px-2.5 py-2 text-left align-top first:pl-0 last:pr-0'

export function CardTable({ label, columns, rows, className }: Props) {
  return (
    <ScrollBox label={label} className={classNames('-my-2 max-h-112', className)}>
      <table className="wrap-normal w-full min-w-80 text-compact tabular-nums">
        <thead className="sticky top-0 bg-surface text-caption text-muted">
          <tr>
            {columns.map(({ name, figure }, column) => (
              <th
                key={column}
                scope="col"
                className={classNames(CELL, 'whitespace-nowrap font-medium', figure && 'text-right')}
              >
                {name}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map((cells, row) => (
            <tr key={row} className="border-line border-t">
              {cells.map((cell, column) => (
                <td key={column} className={classNames(CELL, columns[column]?.figure && 'figures text-right')}>
                  {columns[column]?.figure ? (
                    cell
                  ) : (
                    <div className="wrap-anywhere w-max @max-md:max-w-36 max-w-80">{cell}</div>
                  )}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </ScrollBox>
  )
}
