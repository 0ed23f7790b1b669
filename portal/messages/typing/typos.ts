// biome-ignore format: the rows of a keyboard
const NEIGHBORS: Record<string, string> = {
  1: '2q', 2: '13w', 3: '24e', 4: '35r', 5: '46t', 6: '57y', 7: '68u', 8: '79i', 9: '80o', 0: '9p',
  q: 'wa', w: 'qase', e: 'wsdr', r: 'edft', t: 'rfgy', y: 'tghu', u: 'yhji', i: 'ujko', o: 'iklp', p: 'ol',
  a: 'qwsz', s: 'awedxz', d: 'serfcx', f: 'drtgvc', g: 'ftyhbv', h: 'gyujnb', j: 'huikmn', k: 'jiolm', l: 'kop',
  z: 'asx', x: 'zsdc', c: 'xdfv', v: 'cfgb', b: 'vghn', n: 'bhjm', m: 'njk',
}

const MAX_TYPO_RATE = 0.16
const LATE_CORRECTION_RATE = 0.4

/**
 * Decides at random whether to make a typing mistake. If so, returns the characters to type instead of `intended`: a
 * neighboring key, and sometimes also the next letter.
 */
export function planTypo(intended: string, following: string | undefined, mistakeRate: number): string[] | undefined {
  const neighbors = NEIGHBORS[intended.toLowerCase()]
  if (!neighbors || Math.random() >= Math.min(1, mistakeRate) * MAX_TYPO_RATE) return undefined
  const key = neighbors.charAt(Math.random() * neighbors.length)
  const wrong = intended === intended.toLowerCase() ? key : key.toUpperCase()
  return following?.trim() && Math.random() < LATE_CORRECTION_RATE ? [wrong, following] : [wrong]
}
