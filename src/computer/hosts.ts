import { isIP } from 'node:net'
import { domainToASCII } from 'node:url'
import ipaddr from 'ipaddr.js'
import { getHttpsHost } from '../computer-contract.ts'

/** Resolves to all IP addresses of a host name. */
export type Resolver = (host: string) => Promise<string[]>

const MAX_SITES = 20

const PRIVATE_RANGES = [
  '0.0.0.0/8',
  '10.0.0.0/8',
  '100.64.0.0/10',
  '127.0.0.0/8',
  '169.254.0.0/16',
  '172.16.0.0/12',
  '192.168.0.0/16',
  '224.0.0.0/3',
  'fc00::/7',
  'fe80::/10',
  // Used by the IPv6 translators of private networks, which may put the IPv4 address anywhere after this prefix.
  '64:ff9b:1::/48',
]

/**
 * The IPv6 ranges whose addresses contain an IPv4 address, with the index of the byte at which it begins. The first
 * range also covers `::` and `::1`.
 */
const IPV4_IN_IPV6_RANGES = {
  '::/96': 12,
  '::ffff:0:0/96': 12,
  '::ffff:0:0:0/96': 12,
  '64:ff9b::/96': 12,
  '2002::/16': 2,
}

function isInRange(address: ipaddr.IPv4 | ipaddr.IPv6, range: string) {
  const [network, bits] = ipaddr.parseCIDR(range)
  return address.kind() === network.kind() && address.match(network, bits)
}

/** Returns whether an address belongs to a private network. Any text that is not an IP address counts as private. */
export function privateIP(text: string): boolean {
  if (!ipaddr.isValid(text)) return true
  const address = ipaddr.parse(text)
  const [, start] = Object.entries(IPV4_IN_IPV6_RANGES).find(([range]) => isInRange(address, range)) ?? []
  const effectiveAddress = start ? ipaddr.fromByteArray(address.toByteArray().slice(start, start + 4)) : address
  return PRIVATE_RANGES.some((range) => isInRange(effectiveAddress, range))
}

/** Returns the URL's host if the user granted it. Does not check its IP addresses, which takes a network request. */
export function getGrantedHost(url: string, granted: readonly string[]) {
  const host = getHttpsHost(url)
  if (!host || !granted.includes(host)) return undefined
  return isIP(host) || host.startsWith('[') || /\.local\.?$/.test(host) ? undefined : host
}

/** Returns the IP addresses of a URL. Returns none if its host is not granted or one of the addresses is private. */
export async function resolveApprovedAddresses(url: string, granted: readonly string[], resolve: Resolver) {
  const host = getGrantedHost(url, granted)
  const addresses = host ? await resolve(host).catch(() => []) : []
  return addresses.some(privateIP) ? [] : addresses
}

/** Resolves to whether the user granted the URL's host and none of its IP addresses is private. */
export const approvedUrl = async (url: string, granted: readonly string[], resolve: Resolver) =>
  (await resolveApprovedAddresses(url, granted, resolve)).length > 0

/**
 * Converts a host name with ñ or accents to ASCII. A text that is no host name stays as it is, and is rejected later.
 */
const toAsciiHostName = (typed: string) => (/[/?#\\]/.test(typed) ? typed : domainToASCII(typed) || typed)

/** Converts what the user typed to host names, and throws if one of them is not a public site. */
export async function parseSites(typed: unknown, resolve: Resolver) {
  if (!Array.isArray(typed) || typed.length > MAX_SITES) throw new Error('Elegí hasta veinte sitios.')
  const hosts = [...new Set(typed.map((entry) => toAsciiHostName(String(entry).trim().toLowerCase())))].filter(Boolean)
  // Check each host only against itself: `a.com/path` must not pass because `a.com` is listed too.
  const approved = await Promise.all(hosts.map((host) => approvedUrl(`https://${host}`, [host], resolve)))
  if (approved.includes(false)) throw new Error('Elegí dominios públicos, sin rutas ni contraseñas.')
  return hosts
}
