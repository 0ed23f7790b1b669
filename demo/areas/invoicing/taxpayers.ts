import { createRandom } from '../../company/random.ts'

export const formatTaxId = (digits: string) => `${digits.slice(0, 2)}-${digits.slice(2, 10)}-${digits.slice(10)}`

/** Returns made-up data for a CUIT, the same each time. ARCA's registry knows every CUIT with a valid check digit. */
export function inventTaxpayer(digits: string) {
  const random = createRandom(digits)
  const family = random.pick(['Albornoz', 'Benítez', 'Carranza', 'Echeverría', 'Ledesma', 'Quiroga'])
  const isCompany = digits.startsWith('3')
  return {
    name: isCompany ? `${family} Hermanos S.R.L.` : `${random.pick(['Julia', 'Ramiro', 'Inés'])} ${family}`,
    documentNumber: formatTaxId(digits),
    vatCondition: isCompany ? 1 : 6,
    address: `${random.pick(['Av. San Martín', 'Belgrano', 'Sarmiento'])} ${random.between(100, 4900)}`,
  }
}
