/**
 * Returns a generator of random values. The same seed gives the same values on every machine, so tests and screenshots
 * stay the same.
 */
export function createRandomGenerator(seed: string) {
  let state = [...seed].reduce((hash, letter) => Math.imul(hash ^ letter.charCodeAt(0), 16_777_619), 2_166_136_261)
  function next(): number {
    state = (state + 0x9e3779b9) | 0
    let mixed = Math.imul(state ^ (state >>> 16), 0x21f0aaad)
    mixed = Math.imul(mixed ^ (mixed >>> 15), 0x735a2d97)
    return ((mixed ^ (mixed >>> 15)) >>> 0) / 2 ** 32
  }
  const between = (min: number, max: number) => min + Math.floor(next() * (max - min + 1))
  return {
    between,
    chance: (probability: number) => next() < probability,
    pick: <T>(items: readonly T[]) => items[between(0, items.length - 1)] as T,
    /** Returns an item, more often one of the first, because a few customers buy the most. */
    pickFavoringFirst: <T>(items: readonly T[]) => items[Math.floor(next() ** 3 * items.length)] as T,
  }
}

export type Random = ReturnType<typeof createRandomGenerator>
