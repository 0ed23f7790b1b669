/*
 * Builds the sample company's customers and suppliers from fixed lists of names when the module
 * loads. `party` seeds a generator with the name, so tax number, city and payment term follow from
 * the name, while the id follows from the place in the list.
 */
import { foldText } from '#base/text.ts'
import { type Random, seeded } from './random.ts'

export type Party = { id: string; name: string; taxId: string; email: string; city: string; termDays: number }
export type Customer = Party & { currency: 'ARS' | 'USD' /** How late it usually pays. */; lateDays: number }

/**
 * Order and spelling matter: the first four get 40 late days, and one name is matched exactly to
 * get dollars.
 */
const BEST_CUSTOMERS = [
  'Corralón Belgrano',
  'Hotel Mirador del Lago',
  'Panificadora San Telmo',
  'Agro Pampa Sur',
  'Gráfica Rivadavia',
  'Textil Once',
  'Clínica del Parque',
  'Vinos de Altura',
  'Estudio Maipú',
  'Frigorífico Los Ceibos',
]
const TRADES = [
  'Almacén',
  'Autoservicio',
  'Bodega',
  'Colegio',
  'Confitería',
  'Distribuidora',
  'Farmacia',
  'Ferretería',
  'Heladería',
  'Hostería',
  'Imprenta',
  'Lavadero',
  'Metalúrgica',
  'Parrilla',
  'Sanatorio',
]
/**
 * The length must share no divisor with that of the 15 trades. These 26 places give 390 different
 * pairs, but 27 would give just 135, each of them three times.
 */
const PLACES = [
  'El Ombú',
  'La Estación',
  'Los Aromos',
  'Tres Puentes',
  'Del Litoral',
  'Santa Clara',
  'El Faro',
  'Las Acacias',
  'Don Anselmo',
  'La Rambla',
  'Nuevo Horizonte',
  'Río Manso',
  'La Querencia',
  'Los Álamos',
  'Doña Elvira',
  'Costa Brava',
  'El Molino',
  'San Cayetano',
  'Las Lomas',
  'Piedra Azul',
  'La Alameda',
  'El Trébol',
  'Buen Ayre',
  'Monte Chico',
  'La Posta',
  'Sol de Mayo',
]
const CITIES = ['Quilmes', 'Avellaneda', 'Lanús', 'Buenos Aires', 'La Plata', 'Rosario', 'Córdoba', 'Mar del Plata']
/**
 * Products refer to their supplier by its position here, so add new names at the end.
 */
const SUPPLIER_NAMES = [
  'Papelera del Riachuelo',
  'Química Río Salado',
  'Envases Tandilia',
  'Plásticos La Cañada',
  'Protección Laboral Andes',
  'Cartonera Bernal',
  'Cepillos Cuyo',
  'Adhesivos del Plata',
]

/** A company's CUIT with a check digit that holds. */
function taxId(random: Random): string {
  const digits = `30${random.between(60_000_000, 71_999_999)}`
  const sum = [5, 4, 3, 2, 7, 6, 5, 4, 3, 2].reduce((total, weight, at) => total + weight * Number(digits[at]), 0)
  // For the digits 3060000000 the weighted sum is 33, which leaves 0 and gives check digit 0. A
  // result of 10 does not fit in one digit, so new digits are drawn from the same generator, which
  // has moved on.
  const check = (11 - (sum % 11)) % 11
  return check === 10 ? taxId(random) : `30-${digits.slice(2)}-${check}`
}

function party(id: string, name: string, mailbox: string): Party {
  const random = seeded(name)
  const email = `${mailbox}@${foldText(name).replace(/[^a-z]/g, '')}.example`
  return { id, name, taxId: taxId(random), email, city: random.pick(CITIES), termDays: random.pick([15, 30, 30, 45]) }
}

// The two lists have no common divisor in length, so walking both at once visits every pair.
const otherCustomers = Array.from(
  { length: TRADES.length * PLACES.length },
  (_, at) => `${TRADES[at % TRADES.length]} ${PLACES[at % PLACES.length]}`,
)

/** The largest first. */
export const CUSTOMERS: Customer[] = [...BEST_CUSTOMERS, ...otherCustomers].map((name, at) => ({
  ...party(`cli-${at + 1}`, name, 'pagos'),
  currency: name === 'Clínica del Parque' ? 'USD' : 'ARS',
  lateDays: at < 4 ? 40 : seeded(`late ${name}`).pick([0, 0, 0, 0, 3, 8, 25]),
}))

export const SUPPLIERS: Party[] = SUPPLIER_NAMES.map((name, at) => party(`prov-${at + 1}`, name, 'ventas'))
