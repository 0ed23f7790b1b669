import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'

type Props = { label: string; onSubmit: () => unknown; className?: string; children: ReactNode }

/** A form that calls `onSubmit` only if all fields are valid. */
export function Form({ label, onSubmit, className, children }: Props) {
  return (
    <form
      aria-label={label}
      onSubmit={(event) => {
        event.preventDefault()
        onSubmit()
      }}
      className={classNames('grid grid-cols-1 gap-4 pt-1', className)}
    >
      {children}
    </form>
  )
}

/** A form inside a `TitledCard`. Its layout depends on the width of the card. */
export const CardForm = (form: Omit<Props, 'className'>) => <Form {...form} className="@container px-4.5 pb-4.5" />

export const FieldGrid = ({ children }: { children: ReactNode }) => (
  <div className="grid @4xl:grid-cols-3 @sm:grid-cols-2 grid-cols-1 gap-x-4 gap-y-3">{children}</div>
)

export const ButtonRow = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-wrap items-center gap-2 *:h-auto *:min-h-9 *:max-w-full *:py-1 print:hidden">
    {children}
  </div>
)
