import type { ReactNode } from 'react'

type Props = { label: string; onSubmit: () => unknown; children: ReactNode }

/** `onSubmit` is called only once every field passes its own check. */
export function Form({ label, onSubmit, children }: Props) {
  return (
    <form
      aria-label={label}
      onSubmit={(event) => {
        event.preventDefault()
        onSubmit()
      }}
      className="grid grid-cols-1 gap-4 pt-1"
    >
      {children}
    </form>
  )
}

export const FieldGrid = ({ children }: { children: ReactNode }) => (
  <div className="grid @4xl:grid-cols-3 @sm:grid-cols-2 grid-cols-1 gap-x-4 gap-y-3">{children}</div>
)

export const ButtonRow = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-wrap items-center gap-2 *:h-auto *:min-h-9 *:max-w-full *:py-1 print:hidden">
    {children}
  </div>
)
