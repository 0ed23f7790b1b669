// The answer to a press comes while the hand is on its way to the next row. Its notice would push the list down, and a row
// that is done would pull the others up: the next press would hit another record than the one it was meant for.

const ROWS = ':is(tr, li, article):not(aside *)'
/** So many on each side of the hand are looked at: a list may have hundreds. */
const NEAR = 6
/** What changes later is no answer. */
const LONGEST_ANSWER_MS = 30_000
/** A row's detail is drawn a moment after its press. */
const LONGEST_OPENING_MS = 1000

type Place = {
  /** The row under the hand. */
  hand: Element
  list: Element
  listTop: number
  /** Where the rows near the hand lie in their list. */
  tops: Map<Element, number>
  scroller: Element
  scrolledTo: number
}

/** As it was when the hand came, or when the page last changed. */
let place: Place | undefined
/** They keep the room of what has gone, until the hand has gone too. */
const gaps = new Set<HTMLElement>()
let sentAt = 0
/** What the hand itself opens or closes may move the rest. */
let isOwnChange = false
let ownChangeEnds: ReturnType<typeof setTimeout> | undefined
/** The row of the last press in a list. What is answered in a dialog over it is about it. */
let asking: Element | null = null
/** The hand comes back from the dialog, over whatever lies between. */
let isComingBack = false
/** A form that closes with its press leaves no gap. */
let isInForm = false
let changes: MutationObserver | undefined
let listening: AbortController | undefined

const topOf = (element: Element) => element.getBoundingClientRect().top
const listOf = (row: Element | null) => (row?.matches('tr') ? row.closest('table') : row?.parentElement)
const rowsOf = (list: Element) => [...(list instanceof HTMLTableElement ? list.rows : list.children)]
const isAwaited = () => performance.now() - sentAt < LONGEST_ANSWER_MS

/** What scrolls the page or the dialog. Nothing where that minds its own place, as the chat does. */
function findScroller(list: Element) {
  let scroller = document.scrollingElement
  for (let box = list.parentElement; box; box = box.parentElement) {
    const { overflowY, overflowAnchor } = getComputedStyle(box)
    if (overflowAnchor === 'none') return null
    if (overflowY === 'auto' || overflowY === 'scroll') scroller = box
  }
  return scroller
}

function hold(hand: Element | null) {
  const list = listOf(hand)
  const scroller = list && findScroller(list)
  place = undefined
  if (!hand || !scroller) return
  const listTop = topOf(list)
  const rows = rowsOf(list)
  const at = rows.indexOf(hand)
  const tops = new Map(rows.slice(Math.max(0, at - NEAR), at + NEAR).map((row) => [row, topOf(row) - listTop]))
  place = { hand, list, listTop, tops, scroller, scrolledTo: scroller.scrollTop }
}

function scrollTo(scroller: Element, end: number) {
  scroller.scrollTop = end
  if (scroller.scrollTop > end - 1) return
  // A short page has no room to scroll: something behind it reaches beyond its foot.
  const reach = document.createElement('div')
  const height = end + scroller.clientHeight
  reach.className = 'print:hidden'
  reach.style.cssText = `visibility: hidden; flex: none; height: ${height}px; margin-bottom: -${height}px`
  scroller.prepend(reach)
  gaps.add(reach)
  scroller.scrollTop = end
}

/** `risen` gives way by as much as `missing` tells. */
function leaveGap(risen: Element | undefined, missing: () => number) {
  const gap = document.createElement(risen?.tagName ?? 'li')
  const height = missing()
  gap.className = 'print:hidden'
  gap.style.cssText = `visibility: hidden; grid-column: 1 / -1; height: ${height}px`
  risen?.before(gap)
  // The list adds a line or a margin of its own.
  gap.style.height = `${height + missing()}px`
  gaps.add(gap)
}

function keepPlace(mayLeaveGap = !isInForm) {
  if (!place?.list.checkVisibility()) return
  const { hand, list, listTop, tops, scroller, scrolledTo } = place
  const { scrollTop, clientHeight, scrollHeight } = scroller
  // On purpose, or by the browser, which then keeps the place itself. A page that has become shorter moves as well.
  const hasScrolled = scrollTop > scrolledTo || (scrollTop < scrolledTo && scrollTop + clientHeight < scrollHeight - 1)
  const missing = (row: Element) => Math.round((tops.get(row) ?? 0) + topOf(list) - topOf(row))

  const known = [...tops.keys()].filter((row) => row === hand || row.isConnected)
  const [first, next] = known.slice(known.indexOf(hand)).filter((row) => row.isConnected)
  const previous = known[known.indexOf(hand) - 1]
  // Sorted elsewhere, or made smaller by its answer, the pressed row leaves the hand to the next one.
  const isAlone =
    first === asking && (next ? missing(first) !== missing(next) : previous && topOf(first) < topOf(previous))
  const row = isAlone ? next : first
  if (row && mayLeaveGap && missing(row) > 0) {
    const rows = rowsOf(list)
    const stayed = known.slice(0, known.indexOf(row)).findLast((each) => each.isConnected && !missing(each))
    const risen = stayed ? rows[rows.indexOf(stayed) + 1] : rows.find((each) => tops.has(each))
    leaveGap(risen, () => missing(row))
  }
  const distance = topOf(list) - listTop - (row && !isAlone ? missing(row) : 0)
  if (!hasScrolled && Math.abs(distance) >= 1) scrollTo(scroller, scroller.scrollTop + distance)
  if (row) hold(row)
}

function closeGaps(mayClose = (_: DOMRect) => true) {
  for (const gap of gaps) {
    if (!mayClose(gap.getBoundingClientRect())) continue
    gap.remove()
    gaps.delete(gap)
  }
}

function letGo() {
  if (!gaps.size) return
  closeGaps()
  keepPlace(false)
  // The room that a short page was given for it goes as well: the page could neither be scrolled up nor lose it.
  closeGaps()
  if (place) hold(place.hand)
  changes?.takeRecords()
}

function rest() {
  letGo()
  changes?.disconnect()
  listening?.abort()
  listening = undefined
}

function forget() {
  place = undefined
}

function follow(target: EventTarget | null) {
  if (!(target instanceof Element)) return
  if (!isAwaited() && !gaps.size) return rest()
  const row = target.closest(ROWS)
  const { bottom, left, right } = target.getBoundingClientRect()
  // What lies above or beside it does not move.
  if (!row) closeGaps((gap) => bottom <= gap.top || right <= gap.left || left >= gap.right)
  if (row || !(isComingBack || place?.list.contains(target))) hold(row)
  if (row) isComingBack = false
  changes?.takeRecords()
}

function hearChange() {
  if (isOwnChange && place) hold(place.hand)
  else if (isOwnChange) closeGaps()
  else if (isAwaited()) keepPlace()
  changes?.takeRecords()
}

function hearClick({ target }: Event) {
  isOwnChange = true
  clearTimeout(ownChangeEnds)
  const row = target instanceof Element && target.closest(`${ROWS}, [role=dialog]`)
  // What a filter leaves of a list is read first, however long that takes.
  if (!row) return
  const opening = row.querySelector('[aria-expanded]') ? LONGEST_OPENING_MS : 0
  ownChangeEnds = setTimeout(() => {
    isOwnChange = false
  }, opening)
}

/** After a press that sends something from a row, until the next key, the rows keep their place under the hand. */
export function steadyRows(pressed: Element) {
  const row = pressed.closest(ROWS)
  const dialog = pressed.closest('[role=dialog]')
  if (row || !dialog || dialog.contains(asking)) {
    asking = row
    isInForm = pressed.closest('form') !== null
  }
  if (!asking) return rest()
  sentAt = performance.now()
  isOwnChange = false
  follow(asking)
  isComingBack = !row
  if (listening) return
  listening = new AbortController()
  const options = { capture: true, passive: true, signal: listening.signal }
  changes = new MutationObserver(hearChange)
  changes.observe(document.body, { childList: true, characterData: true, subtree: true })
  addEventListener('pointerover', ({ target }) => follow(target), options)
  addEventListener('scroll', () => place && hold(place.hand), options)
  addEventListener('click', hearClick, options)
  for (const event of ['wheel', 'touchmove']) addEventListener(event, letGo, options)
  for (const event of ['keydown', 'dragend']) addEventListener(event, rest, options)
  // What is dragged is on its way to a place that must not move either.
  addEventListener('dragstart', forget, options)
}
