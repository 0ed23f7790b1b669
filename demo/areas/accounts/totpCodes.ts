// The six-digit codes of authenticator apps (RFC 6238: HMAC-SHA-1 over the count of 30-second steps).
import { createHmac, randomBytes } from 'node:crypto'

const BASE32 = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ234567'
const STEP_MS = 30_000

export const createTotpSecret = () => Array.from(randomBytes(32), (byte) => BASE32[byte % 32]).join('')

function decodeSecret(secret: string): Buffer {
  const bits = Array.from(secret, (letter) => BASE32.indexOf(letter).toString(2).padStart(5, '0')).join('')
  return Buffer.from((bits.match(/.{8}/g) ?? []).map((byte) => Number.parseInt(byte, 2)))
}

/** Returns the code for a point in time. Uses the real clock and not the demo's, as the user's phone does. */
export function computeTotpCode(secret: string, at = Date.now()): string {
  const step = Buffer.alloc(8)
  step.writeBigUInt64BE(BigInt(Math.floor(at / STEP_MS)))
  const digest = createHmac('sha1', decodeSecret(secret)).update(step).digest()
  const number = digest.readUInt32BE(digest.readUInt8(19) & 0x0f) & 0x7fffffff
  return String(number % 1_000_000).padStart(6, '0')
}

/** Also accepts the previous and the next code, for users who type slowly and for clocks that differ a little. */
export function isValidTotpCode(secret: string, code: string): boolean {
  return [-STEP_MS, 0, STEP_MS].some((drift) => computeTotpCode(secret, Date.now() + drift) === code.replace(/\s/g, ''))
}
