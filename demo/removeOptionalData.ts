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

function keepOnlyIds(value: unknown): unknown {
  if (!isRecord(value)) return value
  if ('id' in value) return { id: value.id }
  return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, keepOnlyIds(field)]))
}

function removeEmptyFields(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(removeEmptyFields)
  if (!isRecord(value)) return value
  const filled = Object.entries(value).filter(([, field]) => field !== null && field !== '')
  return Object.fromEntries(filled.map(([name, field]) => [name, removeEmptyFields(field)]))
}

const isEmptyList = (response: unknown) =>
  isRecord(response) && Object.values(response).every((field) => Array.isArray(field) && !field.length)

function reduceResponse(response: unknown, { method, path }: Context['req']) {
  if (NULLS.test(path)) return response
  if (method !== 'GET' && IDS.test(path) && !RECORDS.test(path)) return keepOnlyIds(response)
  return LISTS.test(path) && isEmptyList(response) ? {} : removeEmptyFields(response)
}

/** Removes optional data from the responses, so that tests find screens that rely on it. */
export async function removeOptionalData(c: Context, next: Next) {
  await next()
  if (c.res.ok && c.res.headers.get('content-type')?.includes('json'))
    c.res = Response.json(reduceResponse(await c.res.json(), c.req), c.res)
}
