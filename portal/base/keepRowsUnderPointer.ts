// The problem: the user clicks "Aprobar" in one row of a list and moves on to the next row. Now the response arrives. A
// success message above the list pushes all rows down, or the approved row disappears and the others move up. The next
// click would hit another record than the one the user aimed at.
//
// The steps:
// 1. After a click that sends something from a row, remember the layout: where the row under the pointer and its
//    neighbors are. Remember it again whenever the pointer reaches another row.
// 2. When the page changes, compare it with that layout. If rows have moved up inside their list, insert an invisible
//    placeholder above them. If the whole list has moved, correct the scroll position.
// 3. Remove the placeholders as soon as this does not move the element under the pointer, or when the user scrolls or
//    presses a key.

const ROWS = ':is(tr, li, article):not(aside *)'
/** Leaves out two places where a click can change all rows: the header of a table and the calendar of a filter. */
const ROWS_AND_DIALOGS = `${ROWS}:not(thead *), [role=dialog]:not([data-side])`
/** How many rows above and below the pointer are remembered, since a list may have hundreds. */
const MAX_NEIGHBORS = 6
/** Changes of the page within this time after a click are treated as the response to that click. */
const MAX_RESPONSE_MS = 30_000
/**
 * After a click that may open a tab or the details of a row, rows may move for this long. Later changes of the page may
 * be the response to an earlier click, and must not move the rows.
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

/** Where the row under the pointer and its neighbors must stay. */
let layout: Layout | undefined
/** The invisible elements that fill the space of removed rows, or extend a page that is too short to scroll. */
const placeholders = new Set<HTMLElement>()
let sentAt = 0
/** Whether the user has just opened, closed or filtered something. Rows may then move. */
let isUserChange = false
let userChangeTimer: ReturnType<typeof setTimeout> | undefined
/** The row of the last click that sent something. For a click in a dialog, it is the row that opened the dialog. */
let clickedRow: Element | null = null
/** Whether the pointer is moving from a dialog back to the list. Elements that it crosses on the way are ignored. */
let isReturningFromDialog = false
/**
 * Whether the last click that sent something was in a form. When the form closes, no placeholder must fill its space.
 */
let isInForm = false
/**
 * Whether the user has clicked outside the rows after sending something, for example on a filter. The list may then
 * show other rows soon.
 */
let expectsOtherRows = false
let pageObserver: MutationObserver | undefined
let listeners: AbortController | undefined

const topPositionOf = (element: Element) => element.getBoundingClientRect().top
const findList = (row: Element | null) => (row?.matches('tr') ? row.closest('table') : row?.parentElement)
const rowsOf = (list: Element) => [...(list instanceof HTMLTableElement ? list.rows : list.children)]
const isAwaitingResponse = () => performance.now() - sentAt < MAX_RESPONSE_MS

/**
 * Returns the outermost element that scrolls the list. Returns null if the list corrects its scroll position itself, as
 * the chat does.
 */
function findScrollContainer(list: Element) {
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
  const scroller = list && findScrollContainer(list)
  layout = undefined
  if (!rowUnderPointer || !scroller) return
  const listTop = topPositionOf(list)
  const rows = rowsOf(list)
  const index = rows.indexOf(rowUnderPointer)
  const neighbors = rows.slice(Math.max(0, index - MAX_NEIGHBORS), index + MAX_NEIGHBORS)
  const rowTops = new Map(neighbors.map((row) => [row, topPositionOf(row) - listTop]))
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
  // Detect scrolling by the user or the browser. At the end of the page, a smaller position only means that the page
  // has become shorter.
  const hasScrolled =
    scrollTop > previousScrollTop || (scrollTop < previousScrollTop && scrollTop + clientHeight < scrollHeight - 1)
  /** How far a row has moved up inside its list. */
  const movedUpBy = (row: Element) => Math.round((rowTops.get(row) ?? 0) + topPositionOf(list) - topPositionOf(row))

  const knownRows = [...rowTops.keys()].filter((row) => row === rowUnderPointer || row.isConnected)
  const [first, next] = knownRows.slice(knownRows.indexOf(rowUnderPointer)).filter((row) => row.isConnected)
  const previous = knownRows[knownRows.indexOf(rowUnderPointer) - 1]
  // If the response has moved the clicked row within the list or made it smaller, keep the next row in place instead.
  const hasMovedAlone =
    first === clickedRow &&
    (next ? movedUpBy(first) !== movedUpBy(next) : previous && topPositionOf(first) < topPositionOf(previous))
  const row = hasMovedAlone ? next : first
  // A response usually adds or removes one row at most, which may be twice as high as the row under the pointer. If the
  // rows have moved further, a filter has changed the list, so accept the new layout.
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
  const distance = topPositionOf(list) - listTop - (row && !hasMovedAlone ? movedUpBy(row) : 0)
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
  // `restoreLayout` may have extended a short page with another placeholder. Remove that one too, or the user could not
  // scroll up.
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

function updateRowUnderPointer(target: EventTarget | null) {
  if (!(target instanceof Element)) return
  if (!isAwaitingResponse() && !placeholders.size) return stopKeepingRows()
  const row = target.closest(ROWS)
  const { bottom, left, right } = target.getBoundingClientRect()
  // If the pointer is outside the rows, remove the placeholders below or beside it. That does not move the element
  // under the pointer.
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
 * Call this after every click that sends something. If the click was in a row, or in a dialog that the row opened, the
 * row under the pointer stays in place when the response changes the page. This ends when the user presses a key.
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
  updateRowUnderPointer(clickedRow)
  isReturningFromDialog = !row
  if (listeners) return
  listeners = new AbortController()
  const options = { capture: true, passive: true, signal: listeners.signal }
  pageObserver = new MutationObserver(handlePageChange)
  pageObserver.observe(document.body, { childList: true, characterData: true, subtree: true })
  addEventListener('pointerover', ({ target }) => updateRowUnderPointer(target), options)
  addEventListener('scroll', () => layout && rememberLayout(layout.rowUnderPointer), options)
  addEventListener('click', handleClick, options)
  for (const event of ['wheel', 'touchmove']) addEventListener(event, removeAllPlaceholders, options)
  for (const event of ['keydown', 'dragend']) addEventListener(event, stopKeepingRows, options)
  // While the user drags something, its drop target must not move, so do not correct the layout.
  addEventListener('dragstart', forgetLayout, options)
}
