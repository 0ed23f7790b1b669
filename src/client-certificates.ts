import { app, type Session } from 'electron'
import { sameOrigin } from './policy.ts'

/**
 * Sends a client certificate only to the server, and never from the assistant's window. By default Electron sends the
 * first certificate of the PC, which may be the company's tax identity, to any host that asks, for example the
 * host of an image in an answer.
 */
export function guardClientCertificates(serverUrl: string, portalSession: Session) {
  app.on('select-client-certificate', (event, page, host, _offered, sendCertificate) => {
    // Electron's documentation calls `host` a URL, but its value is `name:port`.
    const isServer = sameOrigin(host.includes('://') ? host : `https://${host}`, serverUrl)
    // There is no page if the program itself makes the request, as `relay.ts` does.
    if (isServer && (!page || page.session === portalSession)) return
    event.preventDefault()
    sendCertificate()
  })
}
