import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { type Duplex, pipeline } from 'node:stream'
import { type Resolver, resolveApprovedAddresses } from './hosts.ts'

export type Network = {
  resolve: Resolver
  /** Connects to the HTTPS port of one of these addresses, without looking up the host again. */
  connect(addresses: string[]): Promise<Duplex>
}

/**
 * Starts the proxy through which all requests of the assistant's window go. Without it the browser would look up each
 * host again after our check. A hostile name server could then return a public address to the check, but an address in
 * the office network to the browser.
 */
export async function startPinnedProxy(granted: readonly string[], { resolve, connect }: Network) {
  const clients = new Set<Duplex>()

  async function openTunnel(target: string, client: Duplex) {
    const addresses = await resolveApprovedAddresses(`https://${target}`, granted, resolve)
    if (addresses.length === 0) return void client.end('HTTP/1.1 403 Forbidden\r\n\r\n')
    const site = await connect(addresses)
    client.write('HTTP/1.1 200 Connection Established\r\n\r\n')
    pipeline(client, site, client, () => site.destroy())
  }

  const server = createServer((_request, response) => response.writeHead(403).end())
  server.on('connect', ({ url = '' }, client) => {
    clients.add(client.on('error', () => {}).on('close', () => clients.delete(client)))
    openTunnel(url, client).catch(() => client.destroy())
  })
  await once(server.listen(0, '127.0.0.1'), 'listening')
  return {
    port: (server.address() as AddressInfo).port,
    close() {
      server.close().closeAllConnections()
      for (const client of clients) client.destroy()
    },
  }
}
