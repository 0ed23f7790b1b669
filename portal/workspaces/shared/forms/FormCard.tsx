import type { ComponentProps, ReactNode } from 'react'
import { TitledCard } from '../page/TitledCard.tsx'
import type { Writes } from '../page/useWrites.ts'
import { WriteButton } from './WriteButton.tsx'

type Props = Pick<ComponentProps<typeof WriteButton>, 'name' | 'busyLabel' | 'variant'> & {
  writes: Pick<Writes, 'busy' | 'running'>
  title: string
  description?: string
  /** Shown beside the title. */
  action?: ReactNode
  submitLabel: ReactNode
  /** Called only if every required field is filled and every amount is valid. */
  onSubmit: () => unknown
  /** The `Field`s, in one, two or four columns depending on the card's width. */
  children: ReactNode
  /** The short list to which the form adds a record. It is shown below the form, from edge to edge. */
  below?: ReactNode
}

export function FormCard({ title, description, action, submitLabel, onSubmit, children, below, ...button }: Props) {
  return (
    <TitledCard
      title={title}
      description={description}
      action={action}
      className={below ? '@container' : '@container print:hidden'}
    >
      <form
        aria-label={title}
        onSubmit={(event) => {
          event.preventDefault()
          onSubmit()
        }}
        className="flex flex-1 flex-col justify-between gap-4 px-4.5 pt-2 pb-4.5 print:hidden"
      >
        <div className="grid @4xl:grid-cols-4 @sm:grid-cols-2 gap-x-4 gap-y-3">{children}</div>
        <WriteButton type="submit" variant="dark" className="@sm:self-start" {...button}>
          {submitLabel}
        </WriteButton>
      </form>
      {below && <div className="border-t">{below}</div>}
    </TitledCard>
  )
}

/** The props that a page passes to its forms. */
export type FormProps = { writes: Writes; onSaved: () => void }
