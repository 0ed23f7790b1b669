import type { UseQueryResult } from '@tanstack/react-query'
import type { ComponentProps, ReactNode } from 'react'
import type { DataObject } from '#core/api/objectRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'

export type TableDialogProps = { object: DataObject; onClose: () => void }

type Props<Item> = {
  title: string
  subtitle: string
  empty: string
  query: UseQueryResult<Item[]>
  /** The error of the last action on an item. */
  error: string | undefined
  onClose: () => void
  children: (item: Item) => ReactNode
}

export function ListDialog<Item extends { id: string; activo?: boolean }>(props: Props<Item>) {
  const { query, empty, error, children, ...dialog } = props
  return (
    <Dialog {...dialog} className="max-w-130" footer={error && <ActionLine error={error} className="w-full" />}>
      <ScreenState query={query} empty={empty}>
        {(items) => (
          <ul className="space-y-2.5">
            {items.map((item) => (
              <li
                key={item.id}
                className={classNames(
                  'wrap-anywhere rounded-control border px-3.5 py-3',
                  item.activo === false && 'opacity-60',
                )}
              >
                {children(item)}
              </li>
            ))}
          </ul>
        )}
      </ScreenState>
    </Dialog>
  )
}

type ButtonProps = Pick<
  ComponentProps<typeof ActionButton>,
  'variant' | 'className' | 'children' | 'aria-describedby'
> & {
  busy: boolean
  onClick: () => void
}

/** A button in a list item. Uses `aria-disabled`, because a disabled button would lose the focus. */
export const ItemButton = ({ busy, onClick, ...button }: ButtonProps) => (
  <ActionButton size="sm" {...button} aria-disabled={busy || undefined} onClick={() => onClick()} />
)
