/*
 * Describes the platforms that the demo offers. A function for each kind fills in the shared
 * texts, fields and parameters, and single entries override what differs. The hand-written entries
 * come first; connectors that link to a platform not yet among them are then added with the
 * defaults of their kind. The result is shared by the organizations, so their own state stays out
 * of it.
 */
import type { CredentialField, Platform } from '#core/api/platformRecords.ts'
import { CONNECTORS } from '#core/connectors/catalog.ts'

/**
 * Whether a platform is connected depends on the organization, so `conectada` is added when its
 * list is made.
 */
type OfferedPlatform = Omit<Platform, 'conectada'>

const PASSWORD: CredentialField = {
  key: 'clave',
  label: 'Clave',
  required: true,
  hint: 'En la demostración sirve cualquiera: no uses una real.',
}
export const SIGN_IN: CredentialField[] = [
  { key: 'usuario', label: 'Usuario', required: true, secret: false },
  PASSWORD,
]
const PERIOD: Platform['params'] = {
  desde: { type: 'string', description: 'Primer día (YYYY-MM-DD)' },
  hasta: { type: 'string', description: 'Último día (YYYY-MM-DD)' },
}

/**
 * The first call fixes what a kind has in common, the second names the platform. Without a second
 * argument the code is also the name, as in `bank('BBVA')`. `SIGN_IN` and `PERIOD` are shared
 * objects: override them with a new value, as Macro does, instead of changing them.
 */
const platformOfKind =
  (kind: string, description: string, produces: string[]) =>
  (platform: string, nombre = platform): OfferedPlatform => ({
    platform,
    nombre,
    kind,
    description,
    produces,
    connection: 'portal',
    credentials: SIGN_IN,
    params: PERIOD,
  })

const bank = platformOfKind('bank', 'Saldos y movimientos de tus cuentas.', ['movimientos', 'saldos'])
const acquirer = platformOfKind('acquirer', 'Ventas y liquidaciones, con sus comisiones e impuestos.', [
  'ventas',
  'liquidaciones',
])
const delivery = platformOfKind('delivery', 'Pedidos y liquidaciones de tus locales.', ['ventas', 'liquidaciones'])
const erp = platformOfKind('erp', 'Ventas y comprobantes de tu sistema.', ['ventas'])
const taxAgency = platformOfKind('fiscal', 'Comprobantes emitidos y recibidos.', ['facturas'])
const mailbox = platformOfKind('mail', 'Facturas y extractos que llegan a tu casilla.', ['documentos'])

/** The assistant wrote the reader of this platform, so only the company that requested it has it. */
export const BUILT_PLATFORM: OfferedPlatform = { ...erp('Presea'), creado_por_brivok: true }

const DESCRIBED: OfferedPlatform[] = [
  bank('Galicia', 'Banco Galicia'),
  bank('Nacion', 'Banco Nación'),
  bank('Santander', 'Banco Santander'),
  bank('BBVA'),
  {
    ...bank('Macro', 'Banco Macro'),
    credentials: [...SIGN_IN, { key: 'token', label: 'Un código de seguridad', desafio: true }],
  },
  bank('Provincia', 'Banco Provincia'),
  acquirer('MercadoPago', 'Mercado Pago'),
  {
    ...acquirer('PrismaStandard', 'Payway'),
    params: {
      ...PERIOD,
      incluir_modo: { type: 'boolean', description: 'Suma los pagos con QR a las ventas con tarjeta.' },
      incluir_futuros: { type: 'boolean', description: 'Trae también lo que falta cobrar.' },
      dias_futuros: { type: 'number', description: 'Cuántos días hacia adelante mirar.' },
    },
  },
  { ...acquirer('Naranja', 'Naranja X'), needsMail: true },
  acquirer('GetNet'),
  {
    ...erp('MercadoLibre', 'Mercado Libre'),
    description: 'Los pedidos de tu tienda.',
    connection: 'oauth',
    credentials: [],
  },
  delivery('PedidosYa'),
  delivery('Rappi'),
  {
    ...taxAgency('ARCA'),
    credentials: [
      { key: 'cuit', label: 'CUIT', required: true, secret: false },
      { ...PASSWORD, label: 'Clave fiscal' },
    ],
  },
  { ...mailbox('Correo'), connection: 'correo', credentials: [] },
]

/** The platforms to which one of the portal's connectors links, if they are missing in `DESCRIBED`. */
const LINKED = CONNECTORS.flatMap(({ name, category, target }) => {
  // The code is falsy unless the target is of kind `settings` and names a worker.
  const code = target?.kind === 'settings' && target.worker
  // Returning an empty list makes `flatMap` drop the connector. This keeps the hand-written entry
  // when both exist.
  if (!code || DESCRIBED.some(({ platform }) => platform === code)) return []
  // Categories other than `bank` get the texts and products of an acquirer.
  return (category === 'bank' ? bank : acquirer)(code, name)
})

export const OFFERED_PLATFORMS = [...DESCRIBED, ...LINKED]
