import type { ReactNode } from 'react'

/** A short list of records without columns, inside a `TitledCard`. */
export const PlainList = ({ children }: { children: ReactNode }) => <ul className="divide-y px-4.5 pb-1">{children}</ul>

type Props = {
  detail?: ReactNode
  /** Shown at the right: a state, or the record's buttons. */
  end?: ReactNode
  children: ReactNode
}

export function PlainListItem({ detail, end, children }: Props) {
  return (
    <li className="flex min-h-13.5 flex-wrap items-center gap-x-4 gap-y-2 py-2.5">
      <div className="wrap-anywhere min-w-0 grow basis-48">
        <div className="flex flex-wrap items-center gap-x-2 font-semibold">{children}</div>
        {detail && <p className="text-muted text-note">{detail}</p>}
      </div>
      {end && <div className="flex items-center gap-2">{end}</div>}
    </li>
  )
}
