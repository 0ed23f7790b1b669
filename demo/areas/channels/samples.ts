/*
 * Supplies the channels and reports with which a sample organization starts. The channels differ
 * on purpose in state: ready, paused, failing, or with a chat that is only partly set up. Reports
 * refer to channels by name, so the names in the two lists have to match.
 */
import type { ChannelKind, ScheduledReport } from '#core/api/channelRecords.ts'
import type { StoredChannel } from './deliveries.ts'

/**
 * The id comes from the kind, so a second channel of the same kind needs its own `id` in `more`.
 * Fields in `more` replace the defaults whole: a given `cargado` does not keep `webhook: true`.
 */
const sampleChannel = (tipo: ChannelKind, nombre: string, more: Partial<StoredChannel>): StoredChannel => ({
  id: `canal-${tipo}`,
  tipo,
  nombre,
  activo: true,
  config: {},
  eventos: [],
  hora_resumen: 8,
  cargado: { webhook: true },
  ...more,
})

/**
 * Builds new objects on each call, because the handlers change them in place. `cargado` holds only
 * which secrets are set, never their values. The Teams channel has an `app_id` but no `bot_clave`,
 * so `missingChatSetup` returns 'Falta la clave de la app'.
 */
export const sampleChannels = () => [
  sampleChannel('slack', 'Ventas', {
    config: { usuarios: [{ id: 'U04TOMAS', usuario: 'ventas@demo.test' }] },
    eventos: ['cobros', 'resumen'],
    cargado: { webhook: true, token: true, firma: true },
  }),
  sampleChannel('teams', 'Administración', {
    config: { app_id: '3f2c9a70-51de-4b0e-9c11-7a64d2e08b35' },
    eventos: ['conexiones', 'documentos'],
    fault: 'El flujo de Teams ya no existe. Pegá una dirección nueva.',
  }),
  sampleChannel('whatsapp', 'Gerencia', {
    config: {
      phone_id: '109555501420',
      plantilla: 'aviso_brivok',
      para: ['+5491155550170'],
      verify_token: 'brivok-7f3a9c',
    },
    eventos: ['caja', 'resumen'],
    cargado: { token: true, app_secret: true },
  }),
  sampleChannel('discord', 'Depósito', {
    activo: false,
    config: { app_id: '118055550142001', public_key: 'b41c07e9d2a35f68' },
    eventos: ['documentos'],
    cargado: { webhook: true, token: true },
  }),
  sampleChannel('email', 'Estudio contable', {
    config: {
      host: 'smtp.correo-empresa.example',
      puerto: 587,
      usuario: 'avisos',
      de: 'Brivok <avisos@correo-empresa.example>',
      para: ['contador@demo.test'],
    },
    cargado: { clave: true },
  }),
  sampleChannel('webhook', 'Sistema de gestión', { eventos: ['cobros', 'documentos'], cargado: { url: true } }),
]

/**
 * 'Ventas y cobros' goes to two channels without a fault and succeeds. 'Cobranzas' includes
 * 'Administración', whose `fault` makes that delivery fail, so the sample shows both outcomes.
 */
export const sampleReports = (): ScheduledReport[] => [
  {
    id: 'informe-ventas',
    nombre: 'Ventas y cobros',
    seccion: 'ventas',
    archivo: 'pdf',
    activo: true,
    frecuencia: 'semanal',
    dia: 1,
    hora: 8,
    periodo: 'semana_anterior',
    canales: ['Ventas', 'Gerencia'],
  },
  {
    id: 'informe-cobranzas',
    nombre: 'Cobranzas',
    seccion: 'cobranzas',
    archivo: 'xlsx',
    activo: true,
    frecuencia: 'mensual',
    dia: 5,
    hora: 8,
    periodo: 'mes_anterior',
    canales: ['Estudio contable', 'Administración'],
  },
]
