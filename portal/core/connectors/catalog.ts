export type ConnectionTarget =
  | { kind: 'settings'; tab: 'conexiones' | 'avisos' | 'documentos'; worker?: string; search?: string }
  | { kind: 'billing'; tab: 'settings' | 'online' | 'automations' }
  | { kind: 'chat' }

/** A service that can be connected. The portal uses only `slug` and `target`; the rest describes the service. */
export type Connector = {
  slug: string
  name: string
  category: 'bank' | 'payments' | 'fiscal' | 'mail' | 'files' | 'design' | 'management' | 'channels'
  status: 'available' | 'configuration' | 'soon'
  logo?: string
  summary: string
  details: string[]
  example: string
  note: string
  target?: ConnectionTarget
}

const connectionSettingsTarget = (filter: { worker: string } | { search: string }) =>
  ({ kind: 'settings', tab: 'conexiones', ...filter }) as const

const bankConnector = (slug: string, name: string, logo: string): Connector => ({
  slug,
  name,
  logo,
  category: 'bank',
  status: 'available',
  target: connectionSettingsTarget({ worker: logo }),
  summary: 'Los movimientos que informa el banco.',
  details: ['Cuentas y monedas por separado', 'Una fuente para conciliar'],
  example: `Conciliá mi cuenta de ${name}.`,
  note: 'Hace falta el acceso de empresas. La lectura y los saldos se validan antes de conciliar.',
})

const paymentConnector = (slug: string, name: string, logo: string, summary: string): Connector => ({
  slug,
  name,
  logo,
  summary,
  category: 'payments',
  status: 'available',
  target: connectionSettingsTarget({ worker: logo }),
  details: ['Liquidaciones y operaciones', 'Descuentos, comisiones e impuestos', 'Filtros para tus cobros'],
  example: `¿Cuánto me liquidó ${name}?`,
  note: 'Lo disponible depende del acceso y de los reportes de la cuenta.',
})

const regionalCardConnector = ([slug, name, logo]: [string, string, string]): Connector => ({
  ...paymentConnector(slug, name, logo, `Revisá las liquidaciones y ventas de ${name}.`),
  note: 'Se conecta por InfoTarjetas con el acceso del comercio. La cobertura depende de lo que informe la tarjeta.',
})

const storeSoonConnector = (slug: string, name: string): Connector => ({
  slug,
  name,
  category: 'management',
  status: 'soon',
  summary: 'La conexión directa de pedidos está pendiente.',
  details: ['Pedidos exportados', 'Revisión en el chat'],
  example: `Revisá estos pedidos de ${name}.`,
  note: 'Mientras tanto podés adjuntar los pedidos exportados.',
})

const bankSoonConnector = (slug: string, name: string): Connector => ({
  slug,
  name,
  logo: name,
  category: 'bank',
  status: 'soon',
  summary: 'La cobertura está en revisión.',
  details: ['Extractos exportados', 'Conciliación con archivos'],
  example: `Conciliá este extracto de ${name}.`,
  note: 'Mientras tanto podés adjuntar un extracto exportado.',
})

type ConnectorTexts = [summary: string, details: string[], example: string, note: string]

function connectorNeedingSetup(
  slug: string,
  name: string,
  category: Connector['category'],
  target: ConnectionTarget,
  texts: ConnectorTexts,
): Connector {
  const [summary, details, example, note] = texts
  return { slug, name, category, status: 'configuration', target, summary, details, example, note }
}

const mailboxConnector = (slug: string, name: string) =>
  connectorNeedingSetup(slug, name, 'mail', connectionSettingsTarget({ search: name }), [
    'Los documentos de tu casilla.',
    ['Facturas', 'Extractos'],
    'Buscá las facturas del mes.',
    'Solo lee.',
  ])

const channelConnector = (slug: string, name: string, texts?: ConnectorTexts) =>
  connectorNeedingSetup(
    slug,
    name,
    'channels',
    { kind: 'settings', tab: 'avisos' },
    texts ?? [
      'Avisos en tu chat de trabajo.',
      ['Recibí avisos', 'Vinculá un chat'],
      `Avisame por ${name}.`,
      'Se configura en Canales.',
    ],
  )

const REGIONAL_CARDS: Array<[slug: string, name: string, logo: string]> = [
  ['tuya', 'Tarjeta Tuya', 'Tuya'],
  ['patagonia365', 'Patagonia 365', 'Patagonia365'],
  ['omix', 'Tarjeta Omix', 'Omix'],
  ['practica', 'Práctica', 'Practica'],
  ['euro-cred', 'Euro Cred', 'EuroCred'],
  ['natural', 'Natural', 'Natural'],
  ['coyspu', 'Mutual Coyspu', 'Coyspu'],
  ['mutua', 'Tarjeta Mutua', 'Mutua'],
  ['finansol', 'Finansol', 'Finansol'],
  ['club-cred', 'ClubCred', 'ClubCred'],
  ['credifiar', 'Credifiar', 'Credifiar'],
  ['valor', 'Valor', 'Valor'],
  ['del-centro', 'Tarjeta del Centro', 'DelCentro'],
  ['buena', 'Tarjeta Buena', 'Buena'],
  ['mutual', 'Tarjeta Mutual', 'Mutual'],
  ['fecescor', 'Fecescor', 'Fecescor'],
  ['pampeana', 'Pampeana', 'Pampeana'],
  ['locred', 'Tarjeta Locred', 'Locred'],
  ['pyme-rural', 'PymeRural', 'PymeRural'],
  ['perliza', 'La Perliza', 'Perliza'],
  ['gaucha', 'Gaucha', 'Gaucha'],
  ['cajamixta', 'Tarjeta Cajamixta', 'Cajamixta'],
  ['ticket', 'Tarjeta Ticket', 'Ticket'],
  ['viajes', 'Tarjeta Viajes', 'Viajes'],
]

// biome-ignore format: an entry and its texts, two lines each
export const CONNECTORS: Connector[] = [
  bankConnector('santander', 'Santander', 'Santander'),
  bankConnector('galicia', 'Galicia', 'Galicia'),
  bankConnector('patagonia', 'Banco Patagonia', 'Banco Patagonia'),
  bankConnector('credicoop', 'Credicoop', 'Credicoop'),
  paymentConnector('mercado-pago', 'Mercado Pago', 'MercadoPago', 'Tus cobros y su dinero liberado.'),
  paymentConnector('payway', 'Payway', 'PrismaStandard', 'Tus ventas con tarjeta y sus pagos.'),
  paymentConnector('fiserv', 'Fiserv', 'FiservPortal', 'Tus cupones y sus liquidaciones.'),
  paymentConnector('gocuotas', 'GoCuotas', 'GoCuotas', 'Tus ventas en cuotas con débito.'),
  paymentConnector('data', 'Data', 'Data', 'Tus ventas con la tarjeta Data.'),
  paymentConnector('ultra', 'Ultra', 'Ultra', 'Tus ventas con la tarjeta Ultra.'),
  { logo: 'ARCA', ...connectorNeedingSetup('arca', 'ARCA', 'fiscal', { kind: 'billing', tab: 'settings' },
    ['Facturación electrónica.', ['Comprobantes con CAE', 'Varios emisores'], 'Prepará una factura.', 'Requiere un certificado.']) },
  mailboxConnector('gmail', 'Gmail'),
  mailboxConnector('outlook', 'Outlook'),
  connectorNeedingSetup('google-drive', 'Google Drive', 'files', connectionSettingsTarget({ search: 'Drive' }),
    ['Guardá lo que creás.', ['Planillas y PDF', 'En carpetas'], 'Guardalo en Drive.', 'Solo ve lo que creó.']),
  connectorNeedingSetup('figma', 'Figma', 'design', connectionSettingsTarget({ search: 'Figma' }),
    ['Tus diseños como referencia.', ['Vista previa', 'Exportación'], 'Usá este diseño.', 'Solo lee los que agregás.']),
  { logo: 'MercadoLibre', ...connectorNeedingSetup('mercado-libre', 'Mercado Libre', 'management', { kind: 'billing', tab: 'online' },
    ['Tus ventas online.', ['Pedidos', 'Facturas'], 'Facturá las ventas de ayer.', 'Se autoriza sin contraseña.']) },
  connectorNeedingSetup('tu-sistema', 'Tu sistema', 'management', { kind: 'billing', tab: 'automations' },
    ['Facturá desde otro sistema.', ['Entradas propias', 'Reglas'], 'Conectá mi sistema.', 'Requiere configurarlo.']),
  connectorNeedingSetup('oracle-ebs', 'Oracle EBS', 'management', { kind: 'settings', tab: 'documentos' },
    ['Documentos hacia tu ERP.', ['Facturas leídas', 'Envío revisado'], 'Enviá esta factura al ERP.', 'Requiere un destino.']),
  { ...connectorNeedingSetup('archivos', 'Excel, CSV y PDF', 'files', { kind: 'chat' },
    ['Trabajá con tus archivos.', ['Planillas', 'Extractos'], 'Revisá esta planilla.', 'Se adjuntan en el chat.']), status: 'available' },
  channelConnector('whatsapp', 'WhatsApp',
    ['Hablá con el asistente y mandale archivos.', ['Con tu usuario de BRIVOK', 'Grupos autorizados'], '¿Cuánto vendí hoy?', 'Vinculá tu número.']),
  channelConnector('slack', 'Slack'),
  channelConnector('teams', 'Microsoft Teams'),
  channelConnector('discord', 'Discord'),
  ...REGIONAL_CARDS.map(regionalCardConnector),
  storeSoonConnector('tiendanube', 'Tiendanube'),
  storeSoonConnector('shopify', 'Shopify'),
  storeSoonConnector('woocommerce', 'WooCommerce'),
  bankSoonConnector('bbva', 'BBVA'),
  bankSoonConnector('macro', 'Macro'),
]

export const connectorBySlug = (slug: unknown) => CONNECTORS.find((connector) => connector.slug === slug)
