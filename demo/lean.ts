import type { Context, Next } from 'hono'
import { isRecord } from '#base/values.ts'

/** The portal may use only the id of a record that a write under these paths returns … */
const IDS = /^\/api\/(conversations|invoicing|ledger|templates\/)/
/** … except for these, whose whole record it may use. */
const RECORDS = /\/(company\/\w+|customers(\/lookup)?|issuers|note|contabilizar|anular)$/
/** A response with only empty lists may omit them here. */
const LISTS =
  /^\/api\/(commerce|conectores|inventory|ledger\/(pendientes|reglas)|payroll|portal|pos|produccion|purchases|servicios-crm)\b/
/** Here, an empty field is null and never missing. */
const NULLS = /^\/api\/reconcile\/bank-accounting/

function idsIn(value: unknown): unknown {
  if (!isRecord(value)) return value
  if ('id' in value) return { id: value.id }
  return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, idsIn(field)]))
}

function withoutEmpty(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(withoutEmpty)
  if (!isRecord(value)) return value
  const filled = Object.entries(value).filter(([, field]) => field !== null && field !== '')
  return Object.fromEntries(filled.map(([name, field]) => [name, withoutEmpty(field)]))
}

const isEmptyList = (answer: unknown) =>
  isRecord(answer) && Object.values(answer).every((field) => Array.isArray(field) && !field.length)

function withoutOptionalData(answer: unknown, { method, path }: Context['req']) {
  if (NULLS.test(path)) return answer
  if (method !== 'GET' && IDS.test(path) && !RECORDS.test(path)) return idsIn(answer)
  return LISTS.test(path) && isEmptyList(answer) ? {} : withoutEmpty(answer)
}

/** Removes what the portal must be able to do without, so that tests find screens that expect more. */
export async function removeOptionalData(c: Context, next: Next) {
  await next()
  if (c.res.ok && c.res.headers.get('content-type')?.includes('json'))
    c.res = Response.json(withoutOptionalData(await c.res.json(), c.req), c.res)
}
