/*
 * Builds sample data for the calendar and the status tiles. Calendar months are put together from
 * single payouts, and their totals and counts are computed from these, so the figures agree. The
 * status summaries are written by hand and do not derive from the calendar samples.
 */
import type { CalendarPlatformEntry, PayoutStatusSummary, SettlementCalendar } from '#core/api/treasuryRecords.ts'
import { monthGridCells } from '#locale/months.ts'
import { sumOf } from '../valueFormats.ts'

/**
 * The order matters: the position sets the amounts and settlement counts of the full month, and
 * the status sample takes the first five names.
 */
const PLATFORMS = [
  'Payway',
  'MercadoPago',
  'GetNet',
  'Naranja',
  'Rappi',
  'PedidosYa',
  'Fiserv',
  'Cooperativa del Oeste',
]

/**
 * `more` is spread last, so it can replace any default, for example with a null `neto`.
 */
export const samplePayout = (
  nombre: string,
  estado: string,
  more?: Partial<CalendarPlatformEntry>,
): CalendarPlatformEntry => ({
  codigo: nombre,
  nombre,
  estado,
  neto: 1_284_500.5,
  liquidaciones: 1,
  ...more,
})

/** Returns a month in which each day has the state of its first payout. Today is the 17th, a holiday. */
export function sampleCalendar(days: Record<string, CalendarPlatformEntry[]>, mes = '2026-06'): SettlementCalendar {
  // The total is null only if no payout has an amount. `every` is also true for an empty list, so
  // the month's total below checks the length first and gives 0.
  const net = (entries: CalendarPlatformEntry[]) =>
    entries.every(({ neto }) => neto === null) ? null : sumOf(entries.map(({ neto }) => neto))
  const all = Object.values(days).flat()
  // Days do not keep the order in which they were written. JavaScript puts keys such as '10'
  // before keys with a leading zero such as '02', so views that need date order must sort.
  return {
    mes,
    hoy: '2026-06-17',
    dias: Object.entries(days).map(([day, plataformas]) => ({
      fecha: `${mes}-${day}`,
      estado: plataformas[0]?.estado ?? '',
      total: net(plataformas),
      plataformas,
    })),
    feriados: [
      { fecha: '2026-06-17', nombre: 'Paso a la Inmortalidad de Güemes' },
      { fecha: '2026-06-20', nombre: 'Día de la Bandera' },
    ],
    liquidaciones: sumOf(all.map(({ liquidaciones }) => liquidaciones)),
    total: all.length ? net(all) : 0,
    banco_hasta: '2026-06-15',
  }
}

/**
 * Day 12 has a state that the calendar does not know, to show the fallback. On day 09 the detail
 * counts, 2 and 1, add up to its 3 settlements.
 */
export const EVERY_STATE = sampleCalendar({
  '02': [samplePayout('Payway', 'conciliado'), samplePayout('GetNet', 'conciliado')],
  '04': [samplePayout('Payway', 'no_conciliado'), samplePayout('GetNet', 'conciliado')],
  '09': [
    samplePayout('MercadoPago', 'parcial', {
      liquidaciones: 3,
      sin_neto: 1,
      detalle_estados: [
        { estado: 'conciliado', cantidad: 2 },
        { estado: 'pendiente', cantidad: 1 },
      ],
    }),
  ],
  '10': [samplePayout('Naranja', 'sin_cruzar', { neto: null, sin_neto: 1 })],
  '12': [samplePayout('Cooperativa del Oeste', 'retenido')],
  '15': [samplePayout('Payway', 'pendiente')],
  '16': [samplePayout('GetNet', 'sin_banco')],
  '24': [samplePayout('Payway', 'futuro')],
})

/** Returns a month with payouts of eight platforms on every day. */
export const sampleFullMonth = (mes: string) =>
  sampleCalendar(
    Object.fromEntries(
      monthGridCells(mes).flatMap((day, index) => {
        // A payout is unmatched when the two positions add up to a multiple of 11. The first cell
        // and first platform give 0, so `no_conciliado` with 9100 × 3 × 1 = 27,300.
        const entries = PLATFORMS.map((name, platformIndex) =>
          samplePayout(name, (index + platformIndex) % 11 ? 'conciliado' : 'no_conciliado', {
            neto: 9100 * (index + 3) * (platformIndex + 1),
            liquidaciones: platformIndex < 2 ? 2 : 1,
          }),
        )
        // Cells without a date are dropped, though they still advance `index`. For '2026-06-05',
        // `slice(8)` gives '05'.
        return day ? [[day.slice(8), entries]] : []
      }),
    ),
    mes,
  )

const NONE = { cantidad: 0, monto: 0 }

export const NO_PAYOUTS: PayoutStatusSummary = {
  llego: NONE,
  falta_llegar: { ...NONE, plataformas: [] },
  en_espera: NONE,
  sin_cruzar: { ...NONE, plataformas: [] },
  proximos: { ...NONE, hasta: '2026-06-24', por_dia: [] },
  banco_hasta: null,
}

/**
 * The late amount equals five platforms at 615,600 each, which is 3,078,000.
 */
export const PAYOUT_STATUS: PayoutStatusSummary = {
  llego: { cantidad: 1204, monto: 139_874_215.5 },
  falta_llegar: {
    cantidad: 7,
    monto: 3_078_000,
    desde: '2026-06-04',
    plataformas: PLATFORMS.slice(0, 5).map((nombre) => ({ nombre, monto: 615_600 })),
  },
  en_espera: { cantidad: 1, monto: 410_000 },
  sin_cruzar: { cantidad: 31, monto: 4_120_800, plataformas: [{ nombre: 'Naranja X' }] },
  proximos: { ...NO_PAYOUTS.proximos, cantidad: 22, monto: 8_945_000 },
  sin_banco: { cantidad: 2, monto: 980_000 },
  sin_neto: 1,
  banco_hasta: '2026-06-15',
}
