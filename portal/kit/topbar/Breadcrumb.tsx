import { Fragment, type ReactNode } from 'react'

/** The path to the current page, which comes last and alone remains on a telephone. */
export function Breadcrumb({ items }: { items: ReactNode[] }) {
  return (
    <p className="min-w-0 truncate text-muted">
      <span className="max-sm:hidden">
        {items.slice(0, -1).map((item, place) => (
          <Fragment key={place}>
            {item}
            <span aria-hidden="true" className="mx-2">
              /
            </span>
          </Fragment>
        ))}
      </span>
      <span className="font-semibold text-ink">{items.at(-1)}</span>
    </p>
  )
}
