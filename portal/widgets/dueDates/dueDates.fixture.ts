import type { AgendaData, AgendaDay, TimelineData } from '#core/api/treasuryRecords.ts'
import { LONG_NAME } from '#kit/samples.fixture.ts'
import { addDays } from '#locale/calendar.ts'
import { sumOf } from '../valueFormats.ts'

const PROVIDERS = ['Edesur', 'Metrogas', 'AySA', LONG_NAME, 'Telecom']

const day = (date: string, estado: string, amounts: Array<number | null>): AgendaDay => ({
  fecha: `2026-06-${date}`,
  estado,
  total: sumOf(amounts) || null,
  items: amounts.map((importe, index) => {
    const plataforma = PROVIDERS[index] ?? ''
    return { codigo: plataforma, plataforma, numero: `F-${date}${index}`, importe, estado }
  }),
})

export const AGENDA: AgendaData = {
  mes: '2026-06',
  hoy: '2026-06-17',
  dias: [
    day('03', 'pagada', [412_300]),
    day('10', 'vencida', [null, null]),
    day('17', 'hoy', [184_200, null, 96_400, 12_480_000, 58_000]),
    day('22', 'semana', [640_000]),
    day('25', 'en disputa', [75_000]),
    day('30', 'futura', [1_900_000, 35_000]),
  ],
  feriados: [
    { fecha: '2026-06-17', nombre: 'Paso a la Inmortalidad de Güemes' },
    { fecha: '2026-06-20', nombre: 'Día de la Bandera' },
  ],
  resumen: { vencido: null, a_vencer: 15_468_600, pagado: 412_300, sin_importe: { vencido: 2, a_vencer: 1 } },
}

export const TIMELINE: TimelineData = {
  desde: '2026-05-18',
  hasta: '2026-09-15',
  hoy: '2026-06-17',
  items: Object.entries({ vencida: -20, hoy: 0, semana: 5, futura: 80, 'en disputa': 40 }).map(
    ([estado, left], index) => ({
      key: estado,
      numero: `A 0002-0000081${index}`,
      etiqueta: PROVIDERS[index] ?? '',
      plataforma: 'Quilmes',
      inicio: addDays('2026-06-17', left - 30),
      fin: addDays('2026-06-17', left),
      dias: 30,
      importe: index === 2 ? null : 840_000 * (index + 1),
      estado,
    }),
  ),
  hay_mas: true,
  total: 260,
}
