import { type Connector, type ConnectorTools, connect } from './connector.ts'

const MARKETPLACE: Connector = {
  startPath: '/api/commerce/mercadolibre/start',
  callbackPath: '/api/commerce/mercadolibre/callback',
  page: 'https://auth.mercadolibre.com.ar/authorization',
  statePrefix: 'ml.',
  accepts: (query) => query.get('code_challenge_method') === 'S256',
  failures: {
    start: 'No pudimos iniciar la conexión con Mercado Libre. Revisá tus permisos y la configuración.',
    unreadable: 'La dirección de autorización no es válida.',
    refused: 'La dirección de conexión con Mercado Libre no está permitida.',
  },
}

export const connectMarketplace = (tools: ConnectorTools) => connect(MARKETPLACE, tools)
