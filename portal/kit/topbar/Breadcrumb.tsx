import { Fragment, type ReactNode } from 'react'

/**
 * The path to the current page, which comes last and alone remains on a telephone. Where the bar is crowded the current
 * page wraps to the only line in sight, and the path stays below it, cut off: a name is worth more than the way to it.
 */
export function Breadcrumb({ items }: { items: ReactNode[] }) {
  return (
    <p className="flex h-5 min-w-0 flex-1 flex-wrap-reverse content-end overflow-hidden text-muted">
      <span className="max-sm:hidden">
        {items.slice(0, -1).map((item, index) => (
          <Fragment key={index}>
            {item}
            <span aria-hidden="true" className="mx-2">
              /
            </span>
          </Fragment>
        ))}
      </span>
      <span className="max-w-full truncate font-semibold text-ink">{items.at(-1)}</span>
    </p>
  )
}
