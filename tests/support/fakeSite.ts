import { once } from 'node:events'
import { createServer } from 'node:https'
import net, { type AddressInfo, type LookupFunction, type TcpNetConnectOpts } from 'node:net'
import { text } from 'node:stream/consumers'
import { getTestCertificate } from '#tests/desktop-runtime/certificate.ts'

/** The IP address of every host. It is reserved for documentation, so it looks public but belongs to nobody. */
const SITE_ADDRESS = '203.0.113.7'

/**
 * Starts a web site for the assistant's window. Its `substitutes` give the program a network in which every host name
 * leads to this site. A page is its HTML, or the address to which it redirects.
 */
export async function startFakeSite(pages: Record<string, string | URL>) {
  const requests: string[] = []
  const server = createServer(await getTestCertificate(), async (request, response) => {
    const { method, headers, url = '' } = request
    requests.push(`${method} ${headers.host}${url} ${await text(request)}`.trim())
    const page = pages[url]
    if (page instanceof URL) response.writeHead(302, { location: page.href }).end()
    else response.writeHead(page ? 200 : 404, { 'content-type': 'text/html; charset=utf-8' }).end(page)
  })
  await once(server.listen(0, '127.0.0.1'), 'listening')

  function connect(options: TcpNetConnectOpts) {
    const lookup: LookupFunction = (host, wanted, answer) =>
      options.lookup?.(host, wanted, (_error, found) => {
        const isSite = Array.isArray(found) && found[0]?.address === SITE_ADDRESS && options.port === 443
        answer(isSite ? null : new Error('No route to this address.'), [{ address: '127.0.0.1', family: 4 }])
      })
    return net.connect({ ...options, port: (server.address() as AddressInfo).port, lookup })
  }

  return {
    requests,
    substitutes: {
      'node:dns/promises': { lookup: async () => [{ address: SITE_ADDRESS, family: 4 }] },
      'node:net': { ...net, connect },
    },
    [Symbol.dispose]: () => server.close().closeAllConnections(),
  }
}
