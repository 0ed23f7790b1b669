// Loaded before all other code, because our users' customers open the public pages on all kinds of phones. The portal
// requires Chrome 109 (the last version for Windows 7 and 8.1), Safari 16.4 or Firefox 128. If one of these lacks an
// API that the scripts use, its polyfill belongs here.

URL.parse ??= (url, base) => {
  try {
    return new URL(url, base)
  } catch {
    return null
  }
}

AbortSignal.any ??= (signals) => {
  const combined = new AbortController()
  for (const signal of signals) {
    const abortCombined = () => combined.abort(signal.reason)
    if (signal.aborted) abortCombined()
    else signal.addEventListener('abort', abortCombined, { once: true, signal: combined.signal })
  }
  return combined.signal
}

Promise.withResolvers ??= <Value>() => {
  const result = {} as PromiseWithResolvers<Value>
  result.promise = new Promise((resolve, reject) => Object.assign(result, { resolve, reject }))
  return result
}

Map.groupBy ??= <Key, Item>(items: Iterable<Item>, keyOf: (item: Item, index: number) => Key) => {
  const groups = new Map<Key, Item[]>()
  for (const [index, item] of [...items].entries()) {
    const key = keyOf(item, index)
    const group = groups.get(key)
    if (group) group.push(item)
    else groups.set(key, [item])
  }
  return groups
}
Object.groupBy ??= <Key extends PropertyKey, Item>(items: Iterable<Item>, keyOf: (item: Item, index: number) => Key) =>
  Object.fromEntries(Map.groupBy(items, keyOf)) as Partial<Record<Key, Item[]>>

// `defineProperty` keeps these functions out of `for … in` loops, which some libraries use for arrays.
if (!Array.prototype.with) {
  const define = (name: string, value: (this: unknown[], ...args: never[]) => unknown[]) =>
    Object.defineProperty(Array.prototype, name, { value, writable: true })
  define('toReversed', function () {
    return [...this].reverse()
  })
  define('toSorted', function (compare) {
    return [...this].sort(compare)
  })
  define('toSpliced', function (...change: [number, number]) {
    const copy = [...this]
    copy.splice(...change)
    return copy
  })
  define('with', function (index: number, item: unknown) {
    return this.toSpliced(index, 1, item)
  })
}

String.prototype.toWellFormed ??= function () {
  return this.replace(/\p{Surrogate}/gu, '\ufffd')
}

Set.prototype.difference ??= function (other) {
  return new Set([...this].filter((item) => !other.has(item)))
}
Set.prototype.symmetricDifference ??= function (other) {
  const others = new Set({ [Symbol.iterator]: () => other.keys() })
  return new Set([...this.difference(other), ...others.difference(this)])
}

// Pages without HTTPS have no `randomUUID`. But the URL of a new blob ends in a random UUID.
crypto.randomUUID ??= () => URL.createObjectURL(new Blob()).slice(-36) as ReturnType<Crypto['randomUUID']>

// To ask the user before leaving the page, Chrome before version 119 also needs `returnValue`.
if (globalThis.BeforeUnloadEvent)
  BeforeUnloadEvent.prototype.preventDefault = function () {
    Event.prototype.preventDefault.call(this)
    this.returnValue = 'unsaved'
  }

// Web workers import this file too, but have no `Element`.
if (globalThis.Element)
  Element.prototype.checkVisibility ??= function ({ checkVisibilityCSS } = {}) {
    return this.getClientRects().length > 0 && !(checkVisibilityCSS && getComputedStyle(this).visibility !== 'visible')
  }
