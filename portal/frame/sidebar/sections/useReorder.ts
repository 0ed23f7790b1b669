/*
 * Keeps the order that the user sees ahead of the one that is saved. A drag or a key press ends in
 * `commit`, which shows the new order at once and sends it off. It gives way to `savedOrder` when
 * that has caught up, or when the save fails.
 */
import { useMutation } from '@tanstack/react-query'
import { type KeyboardEvent, type PointerEvent, useEffect, useRef, useState } from 'react'
import { dragRow } from './dragRow.ts'
import { moveToIndex, orderItems, sameOrder } from './order.ts'

type Options<Item> = {
  items: Item[]
  savedOrder: string[]
  onSaveOrder(order: string[]): Promise<unknown>
  onStart(): void
  onMoved(item: Item, index: number): void
  onError(error: Error): void
}

type Drag<Item> = { item: Item; order: string[]; origin: DOMRect }

/**
 * The result may be -1 or one past the end; `moveToIndex` limits it. Other keys give `undefined`.
 */
function indexAfterKeyPress(key: string, index: number, last: number): number | undefined {
  return { ArrowUp: index - 1, ArrowDown: index + 1, Home: 0, End: last }[key]
}

/** Lets the user reorder items by dragging or with keys. `ordered` has the new order at once, before it is saved. */
export function useReorder<Item extends { key: string }>(options: Options<Item>) {
  const { items, savedOrder, onSaveOrder, onStart, onMoved, onError } = options
  const [pending, setPending] = useState<string[]>()
  const [drag, setDrag] = useState<Drag<Item>>()
  const ghost = useRef<HTMLDivElement>(null)
  const cancelDrag = useRef<() => void>(undefined)
  useEffect(() => () => cancelDrag.current?.(), [])

  // Saves with the same scope run one after another, so an older order cannot overwrite a newer
  // one.
  const save = useMutation({
    scope: { id: 'menu-orden' },
    mutationFn: (order: string[]) => onSaveOrder(order),
    onError(error) {
      setPending(undefined)
      onError(error)
    },
  })
  // Dropping `pending` before `savedOrder` matches would briefly show the old order.
  if (pending && save.isSuccess && sameOrder(pending, savedOrder)) setPending(undefined)

  const ordered = orderItems(items, drag?.order ?? pending ?? savedOrder)
  const keys = ordered.map(({ key }) => key)

  function commit(item: Item, order: string[]) {
    if (sameOrder(order, keys)) return
    setPending(order)
    onMoved(item, order.indexOf(item.key))
    save.mutate(order)
  }

  function startDrag(item: Item, press: PointerEvent) {
    // Removes the listeners of an earlier press.
    cancelDrag.current?.()
    cancelDrag.current = dragRow(press, {
      key: item.key,
      order: keys,
      onOrder(order, origin) {
        onStart()
        setDrag({ item, order, origin })
      },
      // Writes to the element directly, so that pointer movements need no rendering.
      onMove: (transform) => ghost.current?.style.setProperty('transform', transform),
      onEnd(order) {
        setDrag(undefined)
        // A cancelled drag has no order, and the rows return to where they were.
        if (order) commit(item, order)
      },
    })
  }

  function moveByKey(item: Item, event: KeyboardEvent) {
    const index = indexAfterKeyPress(event.key, keys.indexOf(item.key), keys.length - 1)
    if (index === undefined) return
    event.preventDefault()
    onStart()
    commit(item, moveToIndex(keys, item.key, index))
  }

  return { ordered, drag, ghost, startDrag, moveByKey }
}
