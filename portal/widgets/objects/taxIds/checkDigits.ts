/** `motivo`, in Spanish, says why it is not valid. */
export type TaxIdResult = { valido: boolean; normalizado: string; tipo: string; motivo?: string }

type Step = [holds: boolean, otherwise: string]

/** The first step that does not hold gives the reason. */
export function taxIdResult(tipo: string, normalizado: string, ...steps: Step[]): TaxIdResult {
  const [, motivo] = steps.find(([holds]) => !holds) ?? []
  return { valido: !motivo, normalizado, tipo, ...(motivo && { motivo }) }
}

export const reversed = (text: string) => [...text].reverse().join('')
export const isOneRepeatedDigit = (text: string) => /^(\d)\1+$/.test(text)

/** Counts on from "0", so that a letter has the value which Brazil gives it: A is 17. */
const valueByCode = (character: string) => character.charCodeAt(0) - 48

/** Of as many characters as there are weights. */
export function weightedSum(text: string, weights: readonly number[], worth = valueByCode): number {
  return [...text].reduce((sum, character, index) => sum + worth(character) * (weights[index] ?? 0), 0)
}

/** What the sum lacks to a multiple of eleven. It may be 10, which each country treats in its own way. */
export const mod11Complement = (sum: number) => (11 - (sum % 11)) % 11

/** `from`, and one less each time down to 2. */
export const countdown = (from: number) => Array.from({ length: from - 1 }, (_, step) => from - step)
