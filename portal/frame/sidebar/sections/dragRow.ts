import type { PointerEvent as PressEvent } from 'react'
import { moveRelative, sameOrder } from './order.ts'

const DRAG_THRESHOLD = 4
const SCROLL_EDGE = 44
const SCROLL_STEP = 10
const ROW = '[data-section-row]'

type Point = { clientX: number; clientY: number }

type DragOptions = {
  key: string
  order: string[]
  /** Called when the drag begins and whenever the order changes. */
  onOrder(order: string[], row: DOMRect): void
  /** Called with the position of the dragged copy, as a CSS transform. */
  onMove(transform: string): void
  /** Called without an order if the drag was cancelled. */
  onEnd(order?: string[]): void
}

export function findScrollParent(element: Element): Element | undefined {
  const parent = element.parentElement
  if (!parent) return undefined
  const scrolls = ['auto', 'scroll'].includes(getComputedStyle(parent).overflowY)
  return scrolls && parent.scrollHeight > parent.clientHeight ? parent : findScrollParent(parent)
}

function scrollNearEdge(box: Element, { clientX, clientY }: Point) {
  const { left, right, top, bottom } = box.getBoundingClientRect()
  if (clientX < left || clientX > right) return
  if (clientY < top + SCROLL_EDGE) box.scrollTop -= SCROLL_STEP
  else if (clientY > bottom - SCROLL_EDGE) box.scrollTop += SCROLL_STEP
}

function orderAtPointer({ clientX, clientY }: Point, order: string[], key: string): string[] {
  const row = document.elementFromPoint(clientX, clientY)?.closest<HTMLElement>(ROW)
  if (!row) return order
  const { top, height } = row.getBoundingClientRect()
  return moveRelative(order, key, row.dataset.sectionRow ?? '', clientY > top + height / 2)
}

/** Shows the grabbing cursor and prevents text selection on the whole page. Returns the function that restores both. */
function showGrabbingCursor() {
  const { style } = document.body
  const before = { cursor: style.cursor, userSelect: style.userSelect }
  Object.assign(style, { cursor: 'grabbing', userSelect: 'none' })
  return () => void Object.assign(style, before)
}

/** Releasing the pointer after a drag also fires a click. Prevents this click from opening the link. */
function ignoreNextClick() {
  const swallow = (click: Event) => {
    click.preventDefault()
    click.stopPropagation()
  }
  addEventListener('click', swallow, { capture: true, once: true })
  setTimeout(() => removeEventListener('click', swallow, { capture: true }))
}

/** Call this on `pointerdown` on a row. The drag begins once the pointer moves. Returns a function that cancels it. */
export function dragRow(press: PressEvent, { key, order, onOrder, onMove, onEnd }: DragOptions): () => void {
  const row = press.currentTarget.closest(ROW) ?? press.currentTarget
  const originalBox = row.getBoundingClientRect()
  const scrollBox = findScrollParent(row)
  const listening = new AbortController()
  let pointer: Point = press
  let frame = 0
  let restorePage: (() => void) | undefined

  function updateOrder() {
    const next = orderAtPointer(pointer, order, key)
    if (sameOrder(next, order)) return
    order = next
    onOrder(order, originalBox)
  }

  function onFrame() {
    if (scrollBox) scrollNearEdge(scrollBox, pointer)
    updateOrder()
    frame = requestAnimationFrame(onFrame)
  }

  function move(event: PointerEvent) {
    const [x, y] = [event.clientX - press.clientX, event.clientY - press.clientY]
    if (!restorePage) {
      if (Math.hypot(x, y) < DRAG_THRESHOLD) return
      restorePage = showGrabbingCursor()
      frame = requestAnimationFrame(onFrame)
      onOrder(order, originalBox)
    }
    if (event.cancelable) event.preventDefault()
    pointer = event
    onMove(`translate(${x}px, ${y}px) scale(1.02)`)
    updateOrder()
  }

  function finish(release?: PointerEvent) {
    listening.abort()
    cancelAnimationFrame(frame)
    if (!restorePage) return
    restorePage()
    restorePage = undefined
    if (release) ignoreNextClick()
    onEnd(release && orderAtPointer(release, order, key))
  }

  function listen(type: 'pointermove' | 'pointerup' | 'pointercancel', handle: (event: PointerEvent) => void) {
    addEventListener(type, (event) => event.pointerId === press.pointerId && handle(event), {
      signal: listening.signal,
    })
  }

  listen('pointermove', move)
  listen('pointerup', finish)
  listen('pointercancel', () => finish())
  return () => finish()
}
