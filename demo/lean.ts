import type { Context, Next } from 'hono'
import { isRecord } from '#base/values.ts'

/**
 * The responses to a write under these paths are reduced to the ids of the records, because the portal may not rely on
 * more …
 */
const IDS = /^\/api\/(conversations|invoicing|ledger|templates\/)/
/** … except for these, whose whole record the portal may use. */
const RECORDS = /\/(company\/\w+|customers(\/lookup)?|issuers|note|contabilizar|anular)$/
/** Under these paths, a response that contains only empty lists becomes an empty object. */
const LISTS =
  /^\/api\/(commerce|conectores|inventory|ledger\/(pendientes|reglas)|payroll|portal|pos|produccion|purchases|servicios-crm)\b/
/** Under this path, empty fields are kept, because the portal may rely on them. */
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

/** Removes optional data from the responses, so that tests find screens that rely on it. */
export async function removeOptionalData(c: Context, next: Next) {
  await next()
  if (c.res.ok && c.res.headers.get('content-type')?.includes('json'))
    c.res = Response.json(withoutOptionalData(await c.res.json(), c.req), c.res)
}
