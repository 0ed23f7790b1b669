import { type Connector, type ConnectorTools, openAuthorization } from './connector.ts'

const SEND_SCOPE = 'https://www.googleapis.com/auth/gmail.send'

const INVOICE_MAIL: Connector = {
  startPath: '/api/invoicing/mail/start',
  callbackPath: '/api/mail/callback',
  authorizationPage: 'https://accounts.google.com/o/oauth2/v2/auth',
  statePrefix: 'invoice.',
  hasValidQuery: (query) => (query.get('scope') ?? '').split(' ').includes(SEND_SCOPE),
  failures: {
    start: 'No pudimos iniciar la conexión de Gmail. Revisá tus permisos y la configuración de Google.',
    unreadable: 'Google no confirmó la dirección de acceso.',
    unsafeUrl: 'La dirección de conexión de Gmail no es válida.',
  },
}

export const connectInvoiceMail = (tools: ConnectorTools) => openAuthorization(INVOICE_MAIL, tools)
