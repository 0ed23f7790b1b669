import { createRandomGenerator } from '../../company/random.ts'

export const formatTaxId = (digits: string) => `${digits.slice(0, 2)}-${digits.slice(2, 10)}-${digits.slice(10)}`

/** Returns made-up data for a CUIT, always the same. Every CUIT with a valid check digit has such data. */
export function inventTaxpayer(digits: string) {
  const random = createRandomGenerator(digits)
  const family = random.pick(['Albornoz', 'Benítez', 'Carranza', 'Echeverría', 'Ledesma', 'Quiroga'])
  const isCompany = digits.startsWith('3')
  return {
    name: isCompany ? `${family} Hermanos S.R.L.` : `${random.pick(['Julia', 'Ramiro', 'Inés'])} ${family}`,
    documentNumber: formatTaxId(digits),
    vatCondition: isCompany ? 1 : 6,
    address: `${random.pick(['Av. San Martín', 'Belgrano', 'Sarmiento'])} ${random.between(100, 4900)}`,
  }
}
