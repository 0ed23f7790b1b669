/** The separators of thousands and of decimals, in each of the two notations. */
const NOTATIONS = [
  [',', '.'],
  ['.', ','],
] as const

/**
 * Returns the number in a text such as "$ 1.500,50" in the notation that a number field accepts: 1500.50. Returns
 * undefined if there is none, or if it has two meanings: 1.500 is 1500 in Argentina, but 1.5 in Mexico.
 */
export function toPlainNumber(text: string) {
  // Remove the spaces in phone and card numbers, and the words or signs around a number.
  const written = text.replace(/(?<=\d)\s+(?=\d)|^[^\d-]*[^\d.,-]|[^\d-]+$/g, '')
  const meanings = new Set<string>()
  for (const [thousands, decimal] of NOTATIONS) {
    const pattern = new RegExp(String.raw`^-?(\d+|[1-9]\d{0,2}([${thousands}]\d{3})+)([${decimal}]\d+)?$`)
    if (pattern.test(written)) meanings.add(written.replaceAll(thousands, '').replace(decimal, '.'))
  }
  const [meaning] = meanings
  return meanings.size === 1 ? meaning : undefined
}
