import { createSampleBarcode } from '../../identifiers.ts'
import { BEST_SELLERS, BRANDS, FAMILIES, MACHINES, SERVICES } from '../catalogue.ts'
import { addVat, VAT_BP } from '../newRecords.ts'
import type { Product } from '../records.ts'
import { cyclicItem, type Seed } from './seed.ts'

/** The index of the supplier who imports the machines and bills in dollars. */
export const IMPORTER = 4

export function seedProducts({ trade, random, large }: Seed) {
  const { products, suppliers } = trade
  const inLine = new Map<string, number>()

  function addProduct(line: string, name: string, price: number, supplier: number, rest?: Partial<Product>) {
    const serial = (inLine.get(line) ?? 100) + 1
    inLine.set(line, serial)
    products.push({
      id: `prod-${products.length + 1}`,
      sku: `${line.slice(0, 3).toUpperCase()}-${serial}`,
      barcode: createSampleBarcode(products.length + 1),
      name,
      line,
      kind: 'product',
      unit: 'u',
      currency: 'ARS',
      priceCents: addVat(price * 100),
      costCents: price * random.between(60, 71),
      vatBp: VAT_BP,
      minimum: null,
      supplier: cyclicItem(suppliers, supplier),
      active: true,
      ...rest,
    })
  }

  for (const [line, items] of Object.entries(BEST_SELLERS)) {
    for (const [name, pesos, supplier] of items) addProduct(line, name, pesos, supplier)
  }
  const variants = FAMILIES.flatMap(([line, name, sizes, pesos, supplier]) =>
    BRANDS.flatMap((brand, dearer) =>
      sizes.map((size, larger) => ({
        line,
        supplier,
        name: `${name} ${brand} ${size}`,
        pesos: Math.round((pesos * 1.85 ** larger * (1 + dearer / 12)) / 50) * 50,
      })),
    ),
  )
  const unfinished: Array<[string, Partial<Product>]> = [
    ['Cesto con pedal 20 l', { costCents: null }],
    ['Carro de limpieza', { costCents: null }],
    ['Balde escurridor 14 l', { priceCents: null }],
    ['Esponja de acero, a granel', { unit: 'kg', barcode: '' }],
    ['Plumero de mango largo', { active: false }],
  ]
  const forShops = (large ? 5000 : 300) - products.length - MACHINES.length - SERVICES.length - unfinished.length
  for (let index = 0; index < forShops; index += 1) {
    const { line, name, pesos, supplier } = cyclicItem(variants, index)
    const series = Math.floor(index / variants.length)
    addProduct(line, series ? `${name}, serie ${series + 1}` : name, pesos, supplier)
  }
  for (const [name, rest] of unfinished) addProduct('Limpieza', name, random.between(90, 380) * 100, 6, rest)
  for (const [name, dollars] of MACHINES) addProduct('Equipos', name, dollars, IMPORTER, { currency: 'USD' })
  for (const [name, pesos] of SERVICES) {
    addProduct('Servicios', name, 0, 0, {
      kind: 'service',
      barcode: '',
      priceCents: pesos && addVat(pesos * 100),
      costCents: null,
      supplier: null,
    })
  }
}
