import { Component, createRef, type ReactNode } from 'react'
import { isFocusLost } from '#base/lostFocus.ts'
import { keepAt } from './useListFocus.ts'

type Props = {
  rows: readonly unknown[]
  /** What the rows answer. Other rows under the same are a new reading, as after a payment. */
  answering: string
  children: ReactNode
}
type Place = { top: number; focused: HTMLElement | null | undefined }

/**
 * A payment changes the order of the list: the page follows the open row, so that its new figures stand where the
 * payment was confirmed. A class, since only that can look at the old place just before the rows move.
 */
export class OpenRowPlace extends Component<Props> {
  box = createRef<HTMLDivElement>()
  openRow = () => this.box.current?.querySelector<HTMLElement>('tr[data-open]')

  override getSnapshotBeforeUpdate({ rows, answering }: Props): Place | null {
    const isReadAgain = rows !== this.props.rows && answering === this.props.answering
    const row = isReadAgain && this.openRow()
    const focused = this.box.current?.querySelector<HTMLElement>(':focus')
    return row ? { top: row.getBoundingClientRect().top, focused } : null
  }

  override componentDidUpdate(_: Props, __: object, place: Place | null) {
    const row = place && this.openRow()
    if (!row) return
    keepAt(row, place.top)
    // What moves drops the focus, and what moves far is drawn anew.
    const next = place.focused?.isConnected ? place.focused : this.box.current?.querySelector('[data-statement]')
    if (place.focused && isFocusLost() && next instanceof HTMLElement) next.focus({ preventScroll: true })
  }

  override render() {
    return <div ref={this.box}>{this.props.children}</div>
  }
}
