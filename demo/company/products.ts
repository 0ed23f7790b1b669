/*
 * Turns a price list by product line into the company's products and joins them to their suppliers
 * by position. The name seeds cost and stock, so these survive a reordering of the list, while the
 * code follows from the place within the line.
 */
import { type Party, SUPPLIERS } from './parties.ts'
import { seeded } from './random.ts'

export type Product = {
  code: string
  name: string
  line: string
  supplier: Party
  /** Before VAT, in pesos. */
  priceCents: number
  /**
   * Pesos times a percentage gives cents: 18,900 pesos at 60 per cent are 1,134,000 cents, against
   * a price of 1,890,000.
   */
  costCents: number
  stock: number
  minimumStock: number
}

/** By line: name, price in pesos, and the supplier's place in the list. */
const CATALOGUE: Record<string, Array<[string, number, number]>> = {
  Papel: [
    ['Bobina de papel industrial 400 m', 18_900, 0],
    ['Toallas intercaladas × 2.500', 21_400, 0],
    ['Papel higiénico 300 m × 8', 24_700, 0],
    ['Servilletas 33 × 33 × 1.000', 9_800, 0],
    ['Resma A4 75 g × 10', 58_000, 0],
  ],
  Limpieza: [
    ['Detergente concentrado 5 l', 12_600, 1],
    ['Lavandina 55 g/l 5 l', 5_900, 1],
    ['Desengrasante industrial 5 l', 16_300, 1],
    ['Alcohol en gel 5 l', 19_500, 1],
    ['Escobillón industrial 60 cm', 11_200, 6],
    ['Mopa de algodón con cabo', 14_800, 6],
  ],
  Embalaje: [
    ['Film stretch 50 cm × 5 kg', 23_900, 3],
    ['Cinta de embalar 48 mm × 36', 41_500, 7],
    ['Caja de cartón 40 × 30 × 30 × 25', 27_300, 5],
    ['Bolsas de consorcio 80 × 110 × 100', 17_600, 3],
  ],
  Descartables: [
    ['Vasos térmicos 240 cc × 500', 32_400, 2],
    ['Bandejas con tapa × 200', 28_100, 2],
    ['Potes de 500 cc × 100', 13_700, 2],
  ],
  Seguridad: [
    ['Guantes de nitrilo × 100', 10_900, 4],
    ['Barbijos tricapa × 50', 4_600, 4],
    ['Botines con puntera', 64_000, 4],
  ],
}

export const PRODUCTS: Product[] = Object.entries(CATALOGUE).flatMap(([line, items]) =>
  items.map(([name, pesos, supplier], at) => {
    const random = seeded(name)
    // Numbering starts at 101 in each line, so the first three letters of the lines must differ to
    // keep codes unique. The first item of `Papel` is PAP-101.
    return {
      code: `${line.slice(0, 3).toUpperCase()}-${101 + at}`,
      name,
      line,
      supplier: SUPPLIERS[supplier] as Party,
      priceCents: pesos * 100,
      costCents: pesos * random.between(58, 74),
      stock: random.between(5, 420),
      minimumStock: random.pick([40, 60, 90]),
    }
  }),
)
