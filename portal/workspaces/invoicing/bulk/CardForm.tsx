import type { ReactNode } from 'react'

type Props = { label: string; onSubmit: () => unknown; children: ReactNode }

/** The form inside a `TitledCard`. Its fields lay themselves out by its width. */
export function CardForm({ label, onSubmit, children }: Props) {
  return (
    <form
      aria-label={label}
      onSubmit={(event) => {
        event.preventDefault()
        onSubmit()
      }}
      className="@container grid grid-cols-1 gap-3.5 px-4.5 pt-1 pb-4.5"
    >
      {children}
    </form>
  )
}
