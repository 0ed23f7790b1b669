import { type Connector, type ConnectorTools, connect } from './connector.ts'

const SEND_SCOPE = 'https://www.googleapis.com/auth/gmail.send'

const INVOICE_MAIL: Connector = {
  startPath: '/api/invoicing/mail/start',
  callbackPath: '/api/mail/callback',
  page: 'https://accounts.google.com/o/oauth2/v2/auth',
  statePrefix: 'invoice.',
  accepts: (query) => (query.get('scope') ?? '').split(' ').includes(SEND_SCOPE),
  failures: {
    start: 'No pudimos iniciar la conexión de Gmail. Revisá tus permisos y la configuración de Google.',
    unreadable: 'Google no confirmó la dirección de acceso.',
    refused: 'La dirección de conexión de Gmail no es válida.',
  },
}

export const connectInvoiceMail = (tools: ConnectorTools) => connect(INVOICE_MAIL, tools)
