import type { CredentialField, Platform } from '#core/api/platformRecords.ts'

export type OfferedPlatform = Omit<Platform, 'conectada'>

const PASSWORD: CredentialField = { key: 'clave', label: 'Clave', required: true }
const SIGN_IN: CredentialField[] = [{ key: 'usuario', label: 'Usuario', required: true, secret: false }, PASSWORD]
const PERIOD: Platform['params'] = {
  desde: { type: 'string', description: 'Primer día (YYYY-MM-DD)', required: true },
  hasta: { type: 'string', description: 'Último día (YYYY-MM-DD)', required: true },
}

const ofKind =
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

const bank = ofKind('bank', 'Saldos y movimientos de tus cuentas.', ['movimientos', 'saldos'])
const acquirer = ofKind('acquirer', 'Ventas y liquidaciones, con sus comisiones e impuestos.', [
  'ventas',
  'liquidaciones',
])
const delivery = ofKind('delivery', 'Pedidos y liquidaciones de tus locales.', ['ventas', 'liquidaciones'])
const taxAgency = ofKind('fiscal', 'Comprobantes emitidos y recibidos.', ['facturas'])
const mailbox = ofKind('mail', 'Facturas y extractos que llegan a tu casilla.', ['documentos'])

export const OFFERED_PLATFORMS: OfferedPlatform[] = [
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
  acquirer('Payway'),
  acquirer('Naranja', 'Naranja X'),
  acquirer('GetNet'),
  acquirer('Fiserv'),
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
