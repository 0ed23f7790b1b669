import { app, type Session } from 'electron'
import { sameOrigin } from './policy.ts'

/**
 * Left alone, the runtime shows the PC's first certificate, which may be the company's tax identity, to any host that
 * asks; a picture in an answer would be enough. Only the server may see it, and never from the controlled window.
 */
export function guardClientCertificates(serverUrl: string, portalSession: Session) {
  app.on('select-client-certificate', (event, page, host, _offered, goOnWith) => {
    // Documented as an address, but given as `name:port`.
    const isServer = sameOrigin(host.includes('://') ? host : `https://${host}`, serverUrl)
    // There is no page when the program itself asks, as the relay does.
    if (isServer && (!page || page.session === portalSession)) return
    event.preventDefault()
    goOnWith()
  })
}
