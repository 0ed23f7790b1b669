/** `motivo` says why the number is invalid, in Spanish. */
export type TaxIdResult = { valido: boolean; normalizado: string; tipo: string; motivo?: string }

/** A check, and the reason why the number is invalid if the check fails. */
type Check = [passes: boolean, reason: string]

/** Returns whether the number is valid. If not, `motivo` is the reason of the first check that fails. */
export function createTaxIdResult(tipo: string, normalizado: string, ...checks: Check[]): TaxIdResult {
  const [, motivo] = checks.find(([passes]) => !passes) ?? []
  return { valido: !motivo, normalizado, tipo, ...(motivo && { motivo }) }
}

export const reverseText = (text: string) => [...text].reverse().join('')
export const isSameDigitRepeated = (text: string) => /^(\d)\1+$/.test(text)

/** Returns the value of a digit or letter. Letters have the values that Brazil defines: "A" is 17. */
const characterValue = (character: string) => character.charCodeAt(0) - 48

/** Returns the sum of each character's value times its weight. Characters without a weight do not count. */
export function weightedSum(text: string, weights: readonly number[], getValue = characterValue): number {
  return [...text].reduce((sum, character, index) => sum + getValue(character) * (weights[index] ?? 0), 0)
}

/**
 * Returns the number from 0 to 10 that must be added to the sum to make it divisible by 11. For 10, each country has
 * its own rule.
 */
export const distanceToMultipleOf11 = (sum: number) => (11 - (sum % 11)) % 11

/** Returns the numbers from `from` down to 2, such as 4, 3, 2. */
export const numbersDownToTwo = (from: number) => Array.from({ length: from - 1 }, (_, step) => from - step)
