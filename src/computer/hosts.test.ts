import { once } from 'node:events'
import { request } from 'node:http'
import { PassThrough } from 'node:stream'
import { expect, onTestFinished, test } from 'vitest'
import { approvedUrl, parseSites, privateIP } from './hosts.ts'
import { startPinnedProxy } from './pinned-proxy.ts'

const PUBLIC = '203.0.113.7'
const ADDRESSES: Record<string, string[]> = {
  'interno.example': ['10.0.0.5'],
  'doble.example': [PUBLIC, '127.0.0.1'],
  'vacio.example': [],
}

async function resolve(host: string) {
  if (host === 'ausente.example') throw new Error('ENOTFOUND')
  return ADDRESSES[host] ?? [PUBLIC]
}

test('addresses of this computer and its network are private, even inside an IPv6 address', () => {
  const inside = `0.0.0.0 10.0.0.5 100.64.0.1 100.127.0.1 127.0.0.1 169.254.169.254 172.16.0.1 172.31.0.1 192.168.1.1
    224.0.0.1 255.255.255.255 :: ::1 fe80::1%eth0 FD00::1 ::ffff:192.168.1.1 ::ffff:7f00:1 ::ffff:0:a00:1
    64:ff9b::a00:1 64:ff9b:1::1 2002:c0a8:101::1 nonsense`
  const outside = `${PUBLIC} 100.128.0.1 172.32.0.1 223.1.1.1 2001:db8::1 ::ffff:${PUBLIC} 64:ff9b::cb00:7107 2002:cb00:7107::`
  expect(inside.split(/\s+/).filter((address) => !privateIP(address))).toEqual([])
  expect(outside.split(' ').filter(privateIP)).toEqual([])
})

test.for<[string, boolean]>([
  ['https://TIENDA.example:443/pedidos?a=1', true],
  ['https://www.tienda.example/', false],
  ['https://tienda.example.otro.example/', false],
  ['https://tienda.example@otro.example/', false],
  ['http://tienda.example/', false],
])('with tienda.example granted, %s is approved: %s', async ([url, approved]) => {
  expect(await approvedUrl(url, ['tienda.example'], resolve)).toBe(approved)
})

test('typed sites are normalized, and counted before duplicates are removed', async () => {
  const twenty = [' Tienda.example ', '', ...Array(18).fill('banco.example')]
  expect(await parseSites(twenty, resolve)).toEqual(['tienda.example', 'banco.example'])
  expect(await parseSites(['Ñandú.example'], resolve)).toEqual(['xn--and-6ma2c.example'])
  for (const typed of [[...twenty, ''], 'tienda.example']) {
    await expect(parseSites(typed, resolve)).rejects.toThrow('Elegí hasta veinte sitios.')
  }
})

test.for([
  ...Object.keys(ADDRESSES),
  'ausente.example',
  'tienda.example/pedidos',
  'ñandú.example/pedidos',
  'tienda.example:8443',
  'yo:clave@tienda.example',
  'https://tienda.example',
  'impresora.local',
  PUBLIC,
  '2130706433',
  '[2001:db8::1]',
])('%s cannot be granted', async (site) => {
  await expect(parseSites(['tienda.example', site], resolve)).rejects.toThrow(
    'Elegí dominios públicos, sin rutas ni contraseñas.',
  )
})

test('the proxy connects to the address that it checked, and rejects a host that now has a private one', async () => {
  const lookups = [[PUBLIC], ['127.0.0.1']]
  const connected: string[][] = []
  const proxy = await startPinnedProxy(['tienda.example'], {
    resolve: async () => lookups.shift() ?? [PUBLIC],
    async connect(addresses) {
      connected.push(addresses)
      return new PassThrough()
    },
  })
  onTestFinished(proxy.close)
  const statuses: number[] = []
  for (const path of ['tienda.example:443', 'tienda.example:443', 'tienda.example:22', 'otro.example:443']) {
    const tunnel = request({ host: '127.0.0.1', port: proxy.port, method: 'CONNECT', path }).end()
    const [{ statusCode }, socket] = await once(tunnel, 'connect')
    socket.destroy()
    statuses.push(statusCode)
  }
  expect(statuses).toEqual([200, 403, 403, 403])
  expect(connected).toEqual([[PUBLIC]])
})
