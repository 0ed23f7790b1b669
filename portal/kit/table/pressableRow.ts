import type { KeyboardEvent, MouseEvent } from 'react'

/** For a table's row that opens something by click, Enter or Space. */
export const pressableRow = (onPress: () => void) => ({
  tabIndex: 0,
  onClick(event: MouseEvent) {
    const target = event.target as Element
    // React also passes up the clicks of a menu that a cell has opened at the top of the page.
    if (event.currentTarget.contains(target) && !target.closest('[data-controls]')) onPress()
  },
  onKeyDown(event: KeyboardEvent) {
    if (event.target !== event.currentTarget || !['Enter', ' '].includes(event.key)) return
    event.preventDefault()
    onPress()
  },
})
