/** `motivo` says why the number is invalid, in Spanish. */
export type TaxIdResult = { valido: boolean; normalizado: string; tipo: string; motivo?: string }

type Check = [holds: boolean, otherwise: string]

/** Returns the result of the checks. The first one that fails provides the reason. */
export function createTaxIdResult(tipo: string, normalizado: string, ...checks: Check[]): TaxIdResult {
  const [, motivo] = checks.find(([holds]) => !holds) ?? []
  return { valido: !motivo, normalizado, tipo, ...(motivo && { motivo }) }
}

export const reverse = (text: string) => [...text].reverse().join('')
export const isOneRepeatedDigit = (text: string) => /^(\d)\1+$/.test(text)

/** Returns the distance from "0", so that letters have the values that Brazil defines: "A" is 17. */
const valueByCode = (character: string) => character.charCodeAt(0) - 48

/** Returns the sum of each character's value times its weight. Characters without a weight do not count. */
export function weightedSum(text: string, weights: readonly number[], getValue = valueByCode): number {
  return [...text].reduce((sum, character, index) => sum + getValue(character) * (weights[index] ?? 0), 0)
}

/** Returns what the sum lacks to a multiple of 11. Each country treats a 10 differently. */
export const mod11Complement = (sum: number) => (11 - (sum % 11)) % 11

/** Returns the numbers from `from` down to 2. */
export const countdown = (from: number) => Array.from({ length: from - 1 }, (_, step) => from - step)
