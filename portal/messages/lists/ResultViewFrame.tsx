import type { ComponentProps, ReactNode } from 'react'
import { asRecord } from '#base/values.ts'
import type { Language } from '#locale/language.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { CardNote } from '../cards/parts/CardNote.tsx'
import { CardRows } from '../cards/parts/CardRows.tsx'

export type ListViewProps = { data: unknown; l: Language }

type Props = Pick<ComponentProps<typeof CardFrame>, 'icon' | 'title' | 'description'> & {
  list: unknown
  /** The text that is shown if the list is empty. */
  emptyText: string
  footer?: ReactNode
  children: (entry: Record<string, unknown>, key: number) => ReactNode
}

/**
 * A card with the rows that a query found. If there are no rows, shows a note. If the result contains no list at all,
 * renders nothing.
 */
export function ResultViewFrame({ list, emptyText, footer, children, ...head }: Props) {
  if (!Array.isArray(list)) return null
  return (
    <CardFrame {...head}>
      {list.length ? <CardRows>{list.map(asRecord).map(children)}</CardRows> : <CardNote>{emptyText}</CardNote>}
      {footer && <CardNote>{footer}</CardNote>}
    </CardFrame>
  )
}
