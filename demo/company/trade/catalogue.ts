// What the sample companies sell. Prices are pesos before VAT. A supplier is an index in `SUPPLIER_NAMES`.
import type { Trade } from './trade.ts'

/** The products of the wholesale business, which are the only ones on invoices. By line: name, price and supplier. */
export const BEST_SELLERS: Record<string, Array<[string, number, number]>> = {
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

/**
 * The products that only the shops sell, in every brand and size. Each entry has a product line, a name, the sizes, the
 * price of the smallest size, and the supplier.
 */
export const FAMILIES: Array<[string, string, string[], number, number]> = [
  ['Papel', 'Rollo de cocina', ['× 3', '× 6', '× 12'], 3_200, 0],
  ['Papel', 'Pañuelos en caja', ['× 100', '× 200', '× 400'], 2_100, 0],
  ['Papel', 'Rollo térmico 80 mm', ['× 5', '× 10', '× 20'], 7_400, 0],
  ['Papel', 'Papel manteca', ['× 100', '× 250', '× 500'], 4_900, 0],
  ['Limpieza', 'Limpiador de pisos', ['1 l', '2 l', '5 l'], 2_600, 1],
  ['Limpieza', 'Jabón líquido', ['1 l', '2 l', '5 l'], 3_800, 1],
  ['Limpieza', 'Limpiavidrios', ['1 l', '2 l', '5 l'], 2_900, 1],
  ['Limpieza', 'Secador de piso', ['30 cm', '50 cm', '70 cm'], 4_300, 6],
  ['Limpieza', 'Paño de microfibra', ['× 3', '× 6', '× 12'], 3_600, 6],
  ['Embalaje', 'Bolsa camiseta', ['30 × 40', '40 × 50', '50 × 60'], 2_800, 3],
  ['Embalaje', 'Plástico burbuja', ['10 m', '25 m', '50 m'], 8_700, 3],
  ['Embalaje', 'Cartón corrugado', ['10 m', '20 m', '30 m'], 9_500, 5],
  ['Embalaje', 'Caja para envíos', ['chica × 25', 'mediana × 25', 'grande × 25'], 11_800, 5],
  ['Embalaje', 'Etiquetas autoadhesivas', ['× 250', '× 500', '× 1.000'], 4_100, 7],
  ['Embalaje', 'Cinta de papel', ['18 mm', '24 mm', '48 mm'], 1_900, 7],
  ['Descartables', 'Platos de cartón', ['× 25', '× 50', '× 100'], 3_100, 2],
  ['Descartables', 'Cubiertos de madera', ['× 50', '× 100', '× 200'], 3_500, 2],
  ['Descartables', 'Envase de aluminio', ['× 25', '× 50', '× 100'], 5_200, 2],
  ['Descartables', 'Sorbetes de papel', ['× 100', '× 250', '× 500'], 2_400, 2],
  ['Seguridad', 'Cofias', ['× 50', '× 100', '× 200'], 2_700, 4],
  ['Seguridad', 'Delantal de PVC', ['× 1', '× 2', '× 4'], 6_900, 4],
  ['Seguridad', 'Protector auditivo', ['× 10', '× 25', '× 50'], 5_800, 4],
]
export const BRANDS = ['Austral', 'Ceibo', 'Hornero', 'Zonda']

/** Imported products with prices in dollars. */
export const MACHINES: Array<[string, number]> = [
  ['Hidrolavadora 150 bar', 340],
  ['Aspiradora industrial 30 l', 265],
  ['Lustradora de pisos 17"', 590],
  ['Secamanos automático', 145],
  ['Dispensador con sensor', 38],
  ['Selladora de bolsas 40 cm', 72],
]

export const SERVICES: Array<[string, number | null]> = [
  ['Envío a domicilio', 9_500],
  ['Entrega en el día', 18_000],
  ['Instalación de dispensadores', 42_000],
  ['Impresión de logo, a cotizar', null],
]

export const BEST_SELLER_NAMES = Object.values(BEST_SELLERS).flatMap((items) => items.map(([name]) => name))

/** Returns the best sellers, which come first in the catalogue. */
export const bestSellersOf = ({ products }: Trade) => products.slice(0, BEST_SELLER_NAMES.length)
