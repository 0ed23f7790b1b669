import { foldForSearch } from '#base/text.ts'
import { randomCbu, randomTaxId } from '../../identifiers.ts'
import { createRandomGenerator } from '../../random.ts'
import { CUSTOMER_NAMES, SUPPLIER_NAMES } from '../names.ts'
import type { Counterparty, Customer, Issuer, Warehouse } from '../records.ts'
import { STORES } from '../stores.ts'
import { cyclicItem, type Seed } from './seed.ts'

const CITIES = [
  ['Quilmes', 'Buenos Aires', '11'],
  ['Buenos Aires', 'CABA', '11'],
  ['Avellaneda', 'Buenos Aires', '11'],
  ['Lanús', 'Buenos Aires', '11'],
  ['La Plata', 'Buenos Aires', '221'],
  ['Rosario', 'Santa Fe', '341'],
  ['Córdoba', 'Córdoba', '351'],
  ['Mar del Plata', 'Buenos Aires', '223'],
] as const
const STREETS = ['Av. Mitre', 'San Martín', 'Av. Belgrano', 'Sarmiento', 'Moreno', 'Av. Rivadavia', 'Lavalle', 'Alsina']

/** The payment terms in days. The last two suppliers are paid when the order is placed, so nothing is owed to them. */
const SUPPLIER_TERMS = [30, 30, 45, 30, 15, 30, 0, 0]

/** How many customers, from the first one on, count as large. */
export const LARGE_CUSTOMERS = 10

const createSampleDomain = (name: string) => `${foldForSearch(name).replace(/[^a-z\d]/g, '')}.example`

function createCounterparty({ random }: Seed, id: string, name: string, mailbox: string): Counterparty {
  const [city, province, areaCode] = random.pickFavoringFirst(CITIES)
  return {
    id,
    name,
    taxId: randomTaxId(random),
    vatCondition: 1,
    email: `${mailbox}@${createSampleDomain(name)}`,
    phone: `${areaCode} ${'5555'.slice(areaCode.length - 2)}-${random.between(1000, 9999)}`,
    address: `${random.pick(STREETS)} ${random.between(100, 4900)}`,
    city,
    province,
    termDays: random.pick([15, 30, 30, 45]),
    active: true,
  }
}

function createCustomer(seed: Seed, index: number): Customer {
  const branch = Math.floor(index / CUSTOMER_NAMES.length)
  const name = cyclicItem(CUSTOMER_NAMES, index) + (branch ? ` sucursal ${branch + 1}` : '')
  const record: Customer = {
    ...createCounterparty(seed, `cli-${index + 1}`, name, 'pagos'),
    documentType: 80,
    recipient: null,
  }
  if (index < LARGE_CUSTOMERS || index % 3 === 0)
    record.recipient = { to: record.email, cc: index < 2 ? [`compras@${createSampleDomain(name)}`] : [] }
  else if (index % 23 === 0) record.email = ''
  if (name.startsWith('Colegio')) record.vatCondition = 4
  else if (index >= LARGE_CUSTOMERS && index % 7 === 0)
    Object.assign(record, { vatCondition: 6, taxId: randomTaxId(seed.random, '20') })
  record.active = index % 37 !== 36
  return record
}

/** Returns the company's addresses. The sample companies must have different ones, because accountants see both. */
function listAddresses({ organization: { id, towns } }: Seed) {
  const random = createRandomGenerator(`${id} premises`)
  const chooseAddress = (index: number, address: string, name: string, postalCode: string) => {
    const town = towns?.[index]
    if (!town) return { address, city: name, postalCode }
    return { address: `${random.pick(STREETS)} ${random.between(100, 4900)}`, city: town[0], postalCode: town[1] }
  }
  return {
    seat: chooseAddress(0, 'Av. Calchaquí 2450', 'Quilmes', '1879'),
    shop: chooseAddress(0, 'Rivadavia 318', 'Quilmes', '1879'),
    branch: chooseAddress(1, 'Av. Mitre 742', 'Avellaneda', '1870'),
    depot: chooseAddress(2, 'Av. Hipólito Yrigoyen 3870', 'Lanús', '1824'),
  }
}

type Addresses = ReturnType<typeof listAddresses>

function createIssuers({ organization, random }: Seed, { seat, depot }: Addresses): Issuer[] {
  const real = organization.companies.map(
    ({ id, nombre }, index): Issuer => ({
      id,
      company: id,
      name: nombre,
      taxId: randomTaxId(random),
      ...(index ? depot : seat),
      province: 'Buenos Aires',
      email: `facturacion@${createSampleDomain(organization.name)}`,
      taxCondition: 'registered',
      pointOfSale: index ? 7 : 3,
      mode: 'production',
    }),
  )
  const first = cyclicItem(real, 0)
  const name = `${first.name} (pruebas)`
  return [...real, { ...first, id: 'pruebas', name, taxCondition: 'monotax', pointOfSale: 99, mode: 'homologation' }]
}

const createWarehouse = (
  id: string,
  kind: string,
  name: string,
  { address, city }: Pick<Counterparty, 'address' | 'city'>,
): Warehouse => ({
  id,
  code: `${kind}-${foldForSearch(name.split(' ').slice(1).join('')).slice(0, 3).toUpperCase()}`,
  name,
  address: `${address}, ${city}`,
  main: id === 'central',
  active: true,
})

export function seedMasterData(seed: Seed) {
  const { trade, random, size, organization } = seed
  const premises = listAddresses(seed)
  const { seat, shop, branch, depot } = premises
  const towns: Record<string, string> = { quilmes: shop.city, avellaneda: branch.city, lanus: depot.city }
  trade.issuers = createIssuers(seed, premises)
  trade.stores = STORES.filter(({ company }) => organization.companies.some(({ id }) => id === company)).map(
    (store) => ({ ...store, name: towns[store.id] ?? store.name }),
  )
  trade.warehouses = [
    createWarehouse('central', 'DEP', 'Depósito central', seat),
    createWarehouse('quilmes', 'LOC', `Local ${shop.city}`, shop),
    createWarehouse('avellaneda', 'LOC', `Local ${branch.city}`, branch),
    createWarehouse('online', 'DEP', 'Despacho online', { address: 'Av. Vieytes 1260', city: 'CABA' }),
    createWarehouse('lanus', 'DEP', `Depósito ${depot.city}`, depot),
  ]
  trade.customers = Array.from({ length: Math.round(CUSTOMER_NAMES.length * size) }, (_, index) =>
    createCustomer(seed, index),
  )
  cyclicItem(trade.customers, -1).arcaResult = 'rejected'
  cyclicItem(trade.customers, -2).arcaResult = 'review'
  trade.suppliers = SUPPLIER_NAMES.map((name, index) => ({
    ...createCounterparty(seed, `prov-${index + 1}`, name, 'ventas'),
    termDays: cyclicItem(SUPPLIER_TERMS, index),
    cbu: randomCbu(random),
    alias: foldForSearch(name).replaceAll(' ', '.').slice(0, 20),
  }))
}
