/*
 * Builds the tables that a sample organization starts with: opportunities made from its customers,
 * vans, and trips that name a customer and refer to a van. The result is held through
 * statePerOwner and is the state that the routes later read and change. The vans must exist before
 * the trips, which draw from their ids, and the pending change needs the opportunity it refers to.
 * All random values come from one generator, so adding or moving a draw shifts those after it.
 */
import { addDays } from '#locale/calendar.ts'
import { administratorName, type Organization } from '../../accounts.ts'
import { companyOf } from '../../company/company.ts'
import { createRandomGenerator } from '../../company/random.ts'
import { statePerOwner } from '../../demo.ts'
import { DRIVERS, OPPORTUNITIES, SELLERS, STAGES, TRIPS, VANS } from './definitions.ts'
import { findRow, type OwnTables, type Row, type Table, type Values } from './records.ts'

/**
 * At eight trips a day, this count also decides how far back the dates go.
 */
const TRIP_COUNT = 5000
const DEALS = ['Abono de limpieza', 'Embalaje de exportación', 'Papel para oficinas', 'Dispensadores']
const PLATES = ['AE 412 KD', 'AF 108 LM', 'AD 977 GH', 'AG 230 PB', 'AF 655 TR', 'AC 301 ZS', 'AG 884 CN', 'AB 119 WE']

type Entry = Pick<Row['history'][number], 'usuario' | 'desde' | 'at'>

/**
 * Ids count from 1 within the table, as in `camionetas-1`. Each row gets a history array of its
 * own, since entries are pushed to it later and a shared one would show them on all rows.
 */
function createTable(definition: Table['definition'], entry: Entry, all: Values[]): Table {
  const rows = all.map((values, index): Row => {
    const history = [{ accion: 'alta' as const, ...entry }]
    return { id: `${definition.clave}-${index + 1}`, values, removed: false, history }
  })
  return { definition, rows: new Map(rows.map((row) => [row.id, row])) }
}

export const ownTablesOf = statePerOwner((organization: Organization, demo): OwnTables => {
  // Other organizations start without tables, so looking up any key there gives a 404.
  if (!organization.sample) return { tables: [], pending: [], sources: [], rules: [] }
  const random = createRandomGenerator(`${organization.id} tables`)
  const { customers } = companyOf(organization, demo).trade
  // Dates are counted from the demo's today, so closings lie ahead and trips behind, whatever that
  // day is.
  const day = (offset: number) => addDays(demo.today(), offset)
  const yesterday = `${day(-1)}T13:20:00.000Z`
  const typed: Entry = { usuario: administratorName(organization), desde: 'pantalla', at: yesterday }

  // Every four deals move one stage on: indexes 0 to 3 are 'Contacto' and 12 to 14 'Ganado', while
  // index 15 gets 3 + 1 = 4, the only 'Perdido'.
  const opportunities = createTable(
    OPPORTUNITIES,
    typed,
    customers.slice(0, 16).map(({ name, taxId, email, phone }, index) => ({
      nombre: `${DEALS[index % DEALS.length]}: ${name}`,
      etapa: STAGES[Math.floor(index / 4) + Number(index === 15)] ?? null,
      monto: random.between(12, 480) * 50,
      cierre: day(random.between(5, 90)),
      vendedor: random.pick(SELLERS),
      cuit: taxId,
      correo: email,
      telefono: phone,
    })),
  )
  const vans = createTable(
    VANS,
    typed,
    PLATES.map((plate, index) => ({
      nombre: `Furgón ${plate}`,
      estado: ['En reparto', 'En depósito', 'En reparto', 'En el taller'][index % 4] ?? null,
      carga: random.pick([0.75, 1.2, 1.425, 2.5]),
      vtv: day(random.between(10, 340)),
      propia: index % 3 > 0,
      poliza: `AU-${random.between(100_000, 999_999)}`,
    })),
  )
  // This van was sold, but its trips still refer to it.
  const sold = findRow(vans, `${VANS.clave}-${PLATES.length}`)
  // The flag and the history entry are set together here: the flag takes the row out of the normal
  // lists, and the entry records when and by whom.
  sold.removed = true
  sold.history.push({ accion: 'baja', ...typed })

  // The removed van is among these ids too.
  const vanIds = [...vans.rows.keys()]
  // The 'importacion' entry is what makes the views show these rows as imported. The first trip is
  // ceil(5000 / 8) = 625 days old and the last ceil(1 / 8) = 1, so rows are added oldest first.
  const trips = createTable(
    TRIPS,
    { ...typed, desde: 'importacion' },
    Array.from({ length: TRIP_COUNT }, (_, index) => {
      // Kept in a variable because the cost is derived from it: 10 km at 50,000 cents each cost
      // 5,000.
      const km = random.between(8, 240)
      return {
        destino: random.pickFavoringFirst(customers).name,
        fecha: day(-Math.ceil((TRIP_COUNT - index) / 8)),
        camioneta: random.pick(vanIds),
        chofer: random.pick(DRIVERS),
        km,
        costo: (km * random.between(38_000, 61_000)) / 100,
      }
    }),
  )

  // The proposed amount is 2500 above the stored one, which stays as it is until the change is
  // approved.
  const changedDeal = findRow(opportunities, `${OPPORTUNITIES.clave}-5`)
  const author = { username: 'locales@demo.test', name: 'Joaquín Paz' }
  // Spread into each source below, so each has its own `activo` and pausing one leaves the other
  // on. The rules do the same with their base.
  const source = { objeto: TRIPS.clave, activo: true, ultima_corrida: yesterday }
  const rule = { objeto: OPPORTUNITIES.clave, activo: true }
  return {
    tables: [opportunities, vans, trips],
    pending: [
      {
        id: 'cambio-1',
        table: opportunities,
        row: changedDeal,
        values: { monto: Number(changedDeal.values.monto) + 2500 },
        author,
        at: yesterday,
      },
    ],
    sources: [
      {
        ...source,
        id: 'hojas-de-ruta',
        nombre: 'Hojas de ruta',
        tipo: 'archivo',
        ultimo_resultado: { nuevas: 8, actualizadas: 0, total_errores: 1 },
        ultimo_error: 'Fila 6: la camioneta "AH 002 XX" no existe.',
      },
      {
        ...source,
        id: 'entregas',
        nombre: 'Entregas facturadas',
        tipo: 'datos',
        ultimo_resultado: { nuevas: 3, actualizadas: 10, total_errores: 0 },
        ultimo_error: null,
      },
    ],
    rules: [
      {
        ...rule,
        id: 'aviso-ganado',
        nombre: 'Avisar lo ganado',
        resumen: 'Cuando una oportunidad pasa a Ganado, avisa en Ventas.',
        ultima: { ok: true, at: yesterday },
      },
      {
        ...rule,
        id: 'cierre-proximo',
        nombre: 'Recordar el cierre',
        resumen: 'Tres días antes del cierre, le escribe al vendedor.',
        ultima: { ok: false, detalle: 'El vendedor no tiene correo.', at: yesterday },
      },
    ],
  }
})
