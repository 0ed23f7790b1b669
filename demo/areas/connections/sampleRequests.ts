import type { ConnectionRequest } from '#core/api/platformRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { SIGN_IN } from '../platforms/catalogue.ts'

/** Returns one request in each state. */
export function sampleRequests(today: string): ConnectionRequest[] {
  const daily = { programacion: { hora: 6 }, desde_historico: addDays(today, -90) }
  const signIn = { acceso: 'portal', campos: SIGN_IN, credenciales: SIGN_IN.map(({ label }) => label) }
  const baseRequest = (plataforma: string, nombre: string, tipo: string, ...entidades: string[]) =>
    ({ id: `pedido-${plataforma.toLowerCase()}`, plataforma, nombre, tipo, entidades, ...daily }) as const
  return [
    {
      ...baseRequest('ICBC', 'ICBC', 'bank', 'movimientos', 'saldos'),
      ...signIn,
      estado: 'faltan_datos',
      origen: 'nuevo',
      url_portal: 'https://empresas.icbc.example/',
      datos: { usuario: 'consulta' },
      desde_historico: null,
      faltantes: ['Tus datos de ingreso', 'Desde qué fecha traer los movimientos'],
      notas: 'Solo la cuenta corriente en pesos.',
    },
    {
      ...baseRequest('AmExFTP', 'American Express', 'acquirer', 'liquidaciones'),
      estado: 'lista_para_construir',
      notas_catalogo: 'La tarjeta deja un archivo por día en su servidor.',
      acceso: 'ftp',
      conexion_cargada: true,
      sftp_conectado: true,
      sftp_nombre: 'American Express',
    },
    { ...baseRequest('Presea', 'Presea', 'erp', 'ventas'), ...signIn, estado: 'activa', conexion_cargada: true },
    {
      ...baseRequest('CABAL', 'Cabal', 'acquirer', 'liquidaciones'),
      estado: 'cancelada',
      acceso: 'correo',
      correo: true,
    },
  ]
}
