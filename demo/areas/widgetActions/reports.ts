import { randomUUID } from 'node:crypto'
import { asList, asText } from '#base/values.ts'
import type { SectionRecord } from '#core/api/boardRecords.ts'
import type { ScheduledReport } from '#core/api/channelRecords.ts'
import { rejectRequest } from '../../demo.ts'
import { requireInteger } from '../../routes/requestValues.ts'

const FREQUENCIES = new Map<unknown, { periodo: string; lastDay?: number }>([
  ['diaria', { periodo: 'ayer' }],
  ['semanal', { periodo: 'semana_anterior', lastDay: 7 }],
  ['mensual', { periodo: 'mes_anterior', lastDay: 28 }],
])

export const parseChannels = (sent: unknown, active: string[]) =>
  asList(sent).map(
    (name) => active.find((channel) => channel === name) ?? rejectRequest(400, `El canal ${name} ya no está activo.`),
  )

export function parseReport(form: Record<string, unknown>, section: SectionRecord, active: string[]): ScheduledReport {
  const { periodo, lastDay } = FREQUENCIES.get(form.frecuencia) ?? rejectRequest(400, 'Esa frecuencia no existe.')
  const canales = parseChannels(form.canales, active)
  return {
    id: randomUUID(),
    nombre: asText(form.nombre) || section.titulo,
    seccion: section.id,
    archivo: ['pdf', 'xlsx'].find((kind) => kind === form.archivo) ?? rejectRequest(400, 'Elegí PDF o Excel.'),
    frecuencia: asText(form.frecuencia),
    dia: lastDay && requireInteger(form.dia, 1, lastDay, 'Ese día no existe.'),
    hora: requireInteger(form.hora, 0, 23, 'Esa hora no existe.'),
    periodo,
    canales: canales.length ? canales : rejectRequest(400, 'Elegí al menos un canal.'),
    activo: true,
  }
}
