import { Component, createRef, type ReactNode } from 'react'
import { isFocusLost } from '#base/lostFocus.ts'

type Props = {
  rows: readonly unknown[]
  /** The request that returned `rows`. New rows for the same request mean a refetch, for example after a payment. */
  request: string
  children: ReactNode
}

/** Scrolls until the row is at `top` again, after a payment has moved it in the list. */
function scrollRowTo(row: HTMLElement, top: number) {
  const shift = () => Math.round(row.getBoundingClientRect().top - top)
  for (let box = row.parentElement; box && shift(); box = box.parentElement) box.scrollTop += shift()
}

type OpenRowPosition = { top: number; focused: HTMLElement | null | undefined }

/**
 * A payment may move the open row to another position in the list. This component then scrolls, so that the row stays
 * where it was on the screen. Only a class component can measure the old position (`getSnapshotBeforeUpdate`).
 */
export class ScrollWithOpenRow extends Component<Props> {
  box = createRef<HTMLDivElement>()
  openRow = () => this.box.current?.querySelector<HTMLElement>('tr[data-open]')

  override getSnapshotBeforeUpdate({ rows, request }: Props): OpenRowPosition | null {
    const isRefetched = rows !== this.props.rows && request === this.props.request
    const row = isRefetched && this.openRow()
    const focused = this.box.current?.querySelector<HTMLElement>(':focus')
    return row ? { top: row.getBoundingClientRect().top, focused } : null
  }

  override componentDidUpdate(_: Props, __: object, before: OpenRowPosition | null) {
    const row = before && this.openRow()
    if (!row) return
    scrollRowTo(row, before.top)
    // A row that moves loses focus. If it moves far, its elements are replaced, so focus the statement instead.
    const next = before.focused?.isConnected ? before.focused : this.box.current?.querySelector('[data-statement]')
    if (before.focused && isFocusLost() && next instanceof HTMLElement) next.focus({ preventScroll: true })
  }

  override render() {
    return <div ref={this.box}>{this.props.children}</div>
  }
}
