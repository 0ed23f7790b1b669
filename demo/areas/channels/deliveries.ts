/*
 * Keeps each organization's channels, reports and delivery history, and simulates sending.
 * `recordDelivery` decides whether a delivery succeeds and notes it both on the channel and in the
 * history; `sendReport` calls it for each channel of a report and sums up the result. The sample's
 * past is produced by the same functions.
 */
import type { Channel, ChannelDelivery, ScheduledReport } from '#core/api/channelRecords.ts'
import { DAY_MS } from '#locale/calendar.ts'
import type { Organization } from '../../accounts.ts'
import { statePerOwner } from '../../demo.ts'
import { sampleChannels, sampleReports } from './samples.ts'

/** `fault` is a simulated error: every delivery to the channel fails with it, until a user enters a new secret. */
export type StoredChannel = Omit<Channel, 'chat'> & { fault?: string }
type Channels = { canales: StoredChannel[]; informes: ScheduledReport[]; historial: ChannelDelivery[] }

const MAX_DELIVERIES = 50

/** Adds a delivery to the history, and returns the error if it failed. `name` is the channel's name. */
export function recordDelivery(all: Channels, name: string, titulo: string, at: number): string | undefined {
  // Channels are found by name, not by id. If two share a name, the first one takes the delivery.
  const channel = all.canales.find(({ nombre }) => nombre === name)
  // A name without a channel is a failure too: it enters the history, but there is no channel
  // whose `ultimo` could change.
  const error = channel ? channel.fault : 'No hay un canal con ese nombre.'
  const fecha = new Date(at).toISOString()
  if (channel) channel.ultimo = { ok: !error, error, fecha }
  // Puts the newest entry first and cuts the end, so the 51st delivery pushes out the oldest.
  all.historial = [{ titulo, canal: name, created_at: fecha, detalle: error, ok: !error }, ...all.historial].slice(
    0,
    MAX_DELIVERIES,
  )
  return error
}

export function sendReport(all: Channels, report: ScheduledReport, at: number) {
  // Skips paused channels only. A name that matches no channel stays in the list, so that its
  // failure is recorded.
  const names = report.canales.filter((name) => !all.canales.some(({ nombre, activo }) => nombre === name && !activo))
  // The filter also does the sending: each call records a delivery, and a returned error text
  // keeps the name as a failure.
  const failures = names.filter((name) => recordDelivery(all, name, report.nombre, at))
  const error = names.length ? undefined : 'Todos sus canales están pausados.'
  // One failure among several channels is enough for `ok` to be false. `error` is set only if
  // there was no channel to send to.
  report.ultimo = { ok: !error && !failures.length, error, fecha: new Date(at).toISOString() }
}

export const channelsOf = statePerOwner(({ sample }: Organization, demo): Channels => {
  if (!sample) return { canales: [], informes: [], historial: [] }
  const all: Channels = { canales: sampleChannels(), informes: sampleReports(), historial: [] }
  // Gives 08:00 at UTC-3 on the demo's day, minus whole days, so the sample history moves along
  // with that day.
  const morning = (daysAgo: number) => Date.parse(`${demo.today()}T08:00:00-03:00`) - daysAgo * DAY_MS
  // Goes from the oldest delivery to the newest, because each call puts its entry at the front.
  recordDelivery(all, 'Depósito', 'Mensaje de prueba', morning(40))
  for (const report of all.informes) sendReport(all, report, morning(6))
  recordDelivery(all, 'Sistema de gestión', 'Una factura de proveedor no cuadra', morning(4))
  recordDelivery(all, 'Gerencia', 'La caja no alcanza dentro de seis semanas', morning(3))
  recordDelivery(all, 'Administración', 'Banco Macro está desconectado', morning(2))
  for (const name of ['Ventas', 'Gerencia']) recordDelivery(all, name, 'Resumen diario', morning(1))
  return all
})
