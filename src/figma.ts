import { type Connector, type ConnectorTools, is32ByteToken, openAuthorization } from './connector.ts'

const FIGMA: Connector = {
  startPath: '/api/figma/start',
  callbackPath: '/api/figma/callback',
  authorizationPage: 'https://www.figma.com/oauth',
  statePrefix: 'figma.',
  hasValidQuery: (query) =>
    query.get('code_challenge_method') === 'S256' &&
    is32ByteToken(query.get('code_challenge')) &&
    query.get('response_type') === 'code' &&
    query.get('scope') === 'current_user:read file_content:read',
  failures: {
    start: 'No pudimos iniciar la conexión de Figma. Revisá tus permisos y su configuración.',
    unreadable: 'Figma no confirmó la dirección de acceso.',
    unsafeUrl: 'La dirección de conexión de Figma no es válida.',
  },
}

export const connectFigma = (tools: ConnectorTools) => openAuthorization(FIGMA, tools)
