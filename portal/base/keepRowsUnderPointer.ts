// The problem: the user clicks "Aprobar" in one row of a list and moves on to the next row. Now the response arrives. A
// success message above the list pushes all rows down, or the approved row disappears and the others move up. The next
// click would hit another record than the one the user aimed at.
//
// The steps:
// 1. After a click that sends something from a row, remember the layout: where the row under the pointer and its
//    neighbors are. Remember it again whenever the pointer reaches another row.
// 2. When the page changes, compare it with that layout. If rows have moved up inside their list, insert an invisible
//    placeholder above them. If the whole list has moved, correct the scroll position.
// 3. Remove the placeholders once this moves nothing under the pointer, or when the user scrolls or presses a key.

const ROWS = ':is(tr, li, article):not(aside *)'
/** Leaves out two places where a click can change all rows: the header of a table and the calendar of a filter. */
const ROWS_AND_DIALOGS = `${ROWS}:not(thead *), [role=dialog]:not([data-side])`
/** How many rows above and below the pointer are remembered, since a list may have hundreds. */
const MAX_NEIGHBORS = 6
/** Changes of the page count as the response to a click for this long. */
const MAX_RESPONSE_MS = 30_000
/**
 * The details of a row or a new tab may appear this long after the click. No longer, because the response to an earlier
 * click may still arrive.
 */
const MAX_OPENING_MS = 1000

type Layout = {
  rowUnderPointer: Element
  list: Element
  listTop: number
  /** The positions of the rows near the pointer, relative to their list. */
  rowTops: Map<Element, number>
  scroller: Element
  scrollTop: number
}

/** The layout when the pointer reached the row, or after the last change of the page. */
let layout: Layout | undefined
/** The invisible elements that fill the space of removed rows, or extend a page that is too short to scroll. */
const placeholders = new Set<HTMLElement>()
let sentAt = 0
/** The page is changing because the user has just opened, closed or filtered something. Those changes may move rows. */
let isUserChange = false
let userChangeTimer: ReturnType<typeof setTimeout> | undefined
/** The row of the last click. A click in a dialog that this row has opened still belongs to the row. */
let clickedRow: Element | null = null
/** The pointer is on its way from a dialog back to the list, and may cross anything in between. */
let isReturningFromDialog = false
/** The last click that sent something was in a form. The form may close after it, and needs no placeholder. */
let isInForm = false
/**
 * After the click that sent something, the user has clicked outside the rows, for example on a filter. So the list may
 * show other rows soon.
 */
let expectsOtherRows = false
let pageObserver: MutationObserver | undefined
let listeners: AbortController | undefined

const topOf = (element: Element) => element.getBoundingClientRect().top
const findList = (row: Element | null) => (row?.matches('tr') ? row.closest('table') : row?.parentElement)
const rowsOf = (list: Element) => [...(list instanceof HTMLTableElement ? list.rows : list.children)]
const isAwaitingResponse = () => performance.now() - sentAt < MAX_RESPONSE_MS

/** Returns the element that scrolls the page or dialog. Null if it corrects its position itself, as the chat does. */
function findScroller(list: Element) {
  if (getComputedStyle(list).getPropertyValue('--keeps-own-position')) return null
  let scroller = document.scrollingElement
  for (let box = list.parentElement; box; box = box.parentElement) {
    const { overflowY } = getComputedStyle(box)
    if (overflowY === 'auto' || overflowY === 'scroll') scroller = box
  }
  return scroller
}

function rememberLayout(rowUnderPointer: Element | null) {
  const list = findList(rowUnderPointer)
  const scroller = list && findScroller(list)
  layout = undefined
  if (!rowUnderPointer || !scroller) return
  const listTop = topOf(list)
  const rows = rowsOf(list)
  const index = rows.indexOf(rowUnderPointer)
  const neighbors = rows.slice(Math.max(0, index - MAX_NEIGHBORS), index + MAX_NEIGHBORS)
  const rowTops = new Map(neighbors.map((row) => [row, topOf(row) - listTop]))
  layout = { rowUnderPointer, list, listTop, rowTops, scroller, scrollTop: scroller.scrollTop }
}

function scrollTo(scroller: Element, top: number) {
  scroller.scrollTop = top
  if (scroller.scrollTop > top - 1) return
  // The page is too short to scroll that far: extend it with an invisible element that reaches beyond its end.
  const extension = document.createElement('div')
  const height = top + scroller.clientHeight
  extension.className = 'print:hidden'
  extension.style.cssText = `visibility: hidden; flex: none; height: ${height}px; margin-bottom: -${height}px`
  scroller.prepend(extension)
  placeholders.add(extension)
  scroller.scrollTop = top
}

/** Inserts a placeholder before the first row that has moved up. `missingHeight` measures how far it must move down. */
function insertPlaceholder(firstMovedRow: Element | undefined, missingHeight: () => number) {
  const placeholder = document.createElement(firstMovedRow?.tagName ?? 'li')
  const height = missingHeight()
  placeholder.className = 'print:hidden'
  placeholder.style.cssText = `visibility: hidden; grid-column: 1 / -1; height: ${height}px`
  firstMovedRow?.before(placeholder)
  // Measure again, because the list may add a border or a margin to the placeholder.
  placeholder.style.height = `${height + missingHeight()}px`
  placeholders.add(placeholder)
}

/** Moves the row under the pointer back to where it was, by a placeholder above it and by scrolling. */
function restoreLayout(mayInsertPlaceholder = !isInForm) {
  if (!layout?.list.checkVisibility()) return
  const { rowUnderPointer, list, listTop, rowTops, scroller, scrollTop: previousScrollTop } = layout
  const { scrollTop, clientHeight, scrollHeight } = scroller
  // The user has scrolled, or the browser has already corrected the position. A smaller position at the very end of the
  // page does not count, because the page has only become shorter.
  const hasScrolled =
    scrollTop > previousScrollTop || (scrollTop < previousScrollTop && scrollTop + clientHeight < scrollHeight - 1)
  /** How far a row has moved up inside its list. */
  const movedUpBy = (row: Element) => Math.round((rowTops.get(row) ?? 0) + topOf(list) - topOf(row))

  const knownRows = [...rowTops.keys()].filter((row) => row === rowUnderPointer || row.isConnected)
  const [first, next] = knownRows.slice(knownRows.indexOf(rowUnderPointer)).filter((row) => row.isConnected)
  const previous = knownRows[knownRows.indexOf(rowUnderPointer) - 1]
  // If the response has sorted the clicked row elsewhere or made it smaller, keep the next row in place instead.
  const hasMovedAlone =
    first === clickedRow && (next ? movedUpBy(first) !== movedUpBy(next) : previous && topOf(first) < topOf(previous))
  const row = hasMovedAlone ? next : first
  // A response usually adds or removes one row at most, but that row can be twice as high as this one. If the rows have
  // moved further, the filter has changed them.
  if (expectsOtherRows && !(row && Math.abs(movedUpBy(row)) < 2.5 * row.clientHeight))
    return rememberLayout(rowUnderPointer)
  if (row && mayInsertPlaceholder && movedUpBy(row) > 0) {
    const rows = rowsOf(list)
    const lastUnmoved = knownRows
      .slice(0, knownRows.indexOf(row))
      .findLast((each) => each.isConnected && !movedUpBy(each))
    const firstMoved = lastUnmoved ? rows[rows.indexOf(lastUnmoved) + 1] : rows.find((each) => rowTops.has(each))
    insertPlaceholder(firstMoved, () => movedUpBy(row))
  }
  const distance = topOf(list) - listTop - (row && !hasMovedAlone ? movedUpBy(row) : 0)
  if (!hasScrolled && Math.abs(distance) >= 1) scrollTo(scroller, scroller.scrollTop + distance)
  if (row) rememberLayout(row)
}

function removePlaceholders(mayRemove = (_: DOMRect) => true) {
  for (const placeholder of placeholders) {
    if (!mayRemove(placeholder.getBoundingClientRect())) continue
    placeholder.remove()
    placeholders.delete(placeholder)
  }
}

/** Removes all placeholders, and scrolls so that the row under the pointer stays where it is as far as possible. */
function removeAllPlaceholders() {
  if (!placeholders.size) return
  removePlaceholders()
  restoreLayout(false)
  // Restoring may have extended a short page. Remove that extension too, or the user could not scroll up.
  removePlaceholders()
  if (layout) rememberLayout(layout.rowUnderPointer)
  pageObserver?.takeRecords()
}

function stopKeepingRows() {
  removeAllPlaceholders()
  pageObserver?.disconnect()
  listeners?.abort()
  listeners = undefined
}

function forgetLayout() {
  layout = undefined
}

function followPointer(target: EventTarget | null) {
  if (!(target instanceof Element)) return
  if (!isAwaitingResponse() && !placeholders.size) return stopKeepingRows()
  const row = target.closest(ROWS)
  const { bottom, left, right } = target.getBoundingClientRect()
  // Outside the list, remove the placeholders below or beside the pointer: that does not move the element under it.
  if (!row) removePlaceholders((box) => bottom <= box.top || right <= box.left || left >= box.right)
  if (row || !(isReturningFromDialog || layout?.list.contains(target))) rememberLayout(row)
  if (row) isReturningFromDialog = false
  pageObserver?.takeRecords()
}

function handlePageChange() {
  if (isUserChange && layout) rememberLayout(layout.rowUnderPointer)
  else if (isUserChange) removePlaceholders()
  else if (isAwaitingResponse()) restoreLayout()
  pageObserver?.takeRecords()
}

function handleClick({ target }: Event) {
  isUserChange = true
  clearTimeout(userChangeTimer)
  const row = target instanceof Element && target.closest(ROWS_AND_DIALOGS)
  if (!row) expectsOtherRows = true
  const openingTime = !row || row.querySelector('[aria-expanded]') ? MAX_OPENING_MS : 0
  userChangeTimer = setTimeout(() => {
    isUserChange = false
  }, openingTime)
}

/**
 * Call this after a click that sends something. If the click was in a row of a list, or in a dialog opened from one,
 * the row under the pointer stays there when the response changes the page, until the user presses a key.
 */
export function keepRowsUnderPointer(clicked: Element) {
  const row = clicked.closest(ROWS)
  const dialog = clicked.closest('[role=dialog]')
  if (row || !dialog || dialog.contains(clickedRow)) {
    clickedRow = row
    isInForm = clicked.closest('form') !== null
  }
  if (!clickedRow) return stopKeepingRows()
  sentAt = performance.now()
  isUserChange = false
  expectsOtherRows = false
  followPointer(clickedRow)
  isReturningFromDialog = !row
  if (listeners) return
  listeners = new AbortController()
  const options = { capture: true, passive: true, signal: listeners.signal }
  pageObserver = new MutationObserver(handlePageChange)
  pageObserver.observe(document.body, { childList: true, characterData: true, subtree: true })
  addEventListener('pointerover', ({ target }) => followPointer(target), options)
  addEventListener('scroll', () => layout && rememberLayout(layout.rowUnderPointer), options)
  addEventListener('click', handleClick, options)
  for (const event of ['wheel', 'touchmove']) addEventListener(event, removeAllPlaceholders, options)
  for (const event of ['keydown', 'dragend']) addEventListener(event, stopKeepingRows, options)
  // While the user drags something, its drop target must not move, so do not correct the layout.
  addEventListener('dragstart', forgetLayout, options)
}
