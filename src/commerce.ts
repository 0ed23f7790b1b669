import { type Connector, type ConnectorTools, openAuthorization } from './connector.ts'

const MARKETPLACE: Connector = {
  startPath: '/api/commerce/mercadolibre/start',
  callbackPath: '/api/commerce/mercadolibre/callback',
  authorizationPage: 'https://auth.mercadolibre.com.ar/authorization',
  statePrefix: 'ml.',
  hasValidQuery: (query) => query.get('code_challenge_method') === 'S256',
  failures: {
    start: 'No pudimos iniciar la conexión con Mercado Libre. Revisá tus permisos y la configuración.',
    unreadable: 'La dirección de autorización no es válida.',
    unsafeUrl: 'La dirección de conexión con Mercado Libre no está permitida.',
  },
}

export const connectMarketplace = (tools: ConnectorTools) => openAuthorization(MARKETPLACE, tools)
