/*
 * Checks the description lines against the real Spanish and English texts, so a changed
 * translation can fail these tests as well as changed code.
 */
import { expect, test } from 'vitest'
import type { Channel, ScheduledReport } from '#core/api/channelRecords.ts'
import { channelTexts } from '#locale/texts/channels.ts'
import { textsIn } from '#locale/translate.ts'
import { describeEvents, describeSchedule } from './channelDescriptions.ts'

/**
 * Holds just the fields that `describeSchedule` reads, hence the cast below. Each case overrides
 * some of them.
 */
const WEEKLY = { frecuencia: 'semanal', dia: 1, hora: 8, periodo: 'semana_anterior', canales: ['Ventas'] }

// The last case keeps `dia: 1`, yet shows no day, because "anual" is neither weekly nor monthly.
// Its unknown frequency and period appear as their ids.
test.each([
  ['es', {}, 'Todas las semanas (lunes) a las 08:00 · la semana anterior · a Ventas'],
  ['en', { dia: 7 }, 'Every week (Sunday) at 08:00 · the previous week · to Ventas'],
  [
    'es',
    { frecuencia: 'mensual', dia: 15, drive: 'Informes' },
    'Todos los meses (día 15) a las 08:00 · la semana anterior · a Ventas, Drive (Informes)',
  ],
  ['es', { frecuencia: 'anual', periodo: 'ejercicio', canales: [] }, 'anual a las 08:00 · ejercicio'],
] as const)('describes a schedule in %s with %o', (language, change, line) => {
  expect(describeSchedule({ ...WEEKLY, ...change } as ScheduledReport, textsIn(language, channelTexts))).toBe(line)
})

// `resumen` has a translation, so the server's "otro" must not appear.
test('an unknown kind of alert shows the name that the server sends', () => {
  const channel = { eventos: ['stock', 'resumen'], hora_resumen: 7 } as Channel
  expect(describeEvents(channel, { stock: 'Stock bajo', resumen: 'otro' }, textsIn('es', channelTexts))).toBe(
    'Stock bajo · Resumen diario · resumen a las 07:00',
  )
})
