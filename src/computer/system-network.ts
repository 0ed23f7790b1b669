import { lookup } from 'node:dns/promises'
import { once } from 'node:events'
import { connect, isIP } from 'node:net'
import type { Network } from './pinned-proxy.ts'

export const systemNetwork: Network = {
  resolve: async (host) => (await lookup(host, { all: true })).map(({ address }) => address),

  async connect(addresses) {
    // Node tries several addresses only if it looks up a host name. So use a made-up name whose lookup returns the
    // checked addresses.
    const checked = addresses.map((address) => ({ address, family: isIP(address) }))
    const socket = connect({
      host: 'checked.invalid',
      port: 443,
      autoSelectFamily: true,
      lookup: (_host, _options, callback) => process.nextTick(callback, null, checked),
    })
    await once(socket, 'connect')
    return socket
  },
}
