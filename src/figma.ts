import { type Connector, type ConnectorTools, connect, isToken } from './connector.ts'

const FIGMA: Connector = {
  startPath: '/api/figma/start',
  callbackPath: '/api/figma/callback',
  page: 'https://www.figma.com/oauth',
  statePrefix: 'figma.',
  accepts: (query) =>
    query.get('code_challenge_method') === 'S256' &&
    isToken(query.get('code_challenge')) &&
    query.get('response_type') === 'code' &&
    query.get('scope') === 'current_user:read file_content:read',
  failures: {
    start: 'No pudimos iniciar la conexión de Figma. Revisá tus permisos y su configuración.',
    unreadable: 'Figma no confirmó la dirección de acceso.',
    refused: 'La dirección de conexión de Figma no es válida.',
  },
}

export const connectFigma = (tools: ConnectorTools) => connect(FIGMA, tools)
