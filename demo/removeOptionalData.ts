import type { Context, Next } from 'hono'
import { isRecord } from '#base/values.ts'

/** The paths of writes whose response is reduced to the ids of the records, because the portal may not rely on more. */
const ID_ONLY_PATHS = /^\/api\/(conversations|invoicing|ledger|templates\/)/
/** Exceptions from the paths above: here the portal may use the whole record. */
const WHOLE_RECORD_PATHS = /\/(company\/\w+|customers(\/lookup)?|issuers|note|contabilizar|anular)$/
/** Under these paths, a response that contains only empty lists becomes an empty object. */
const OPTIONAL_LIST_PATHS =
  /^\/api\/(commerce|conectores|inventory|ledger\/(pendientes|reglas)|payroll|portal|pos|produccion|purchases|servicios-crm)\b/
/** The path whose responses stay unchanged, because the portal may rely on their empty fields. */
const UNCHANGED_PATHS = /^\/api\/reconcile\/bank-accounting/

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

const hasOnlyEmptyLists = (response: unknown) =>
  isRecord(response) && Object.values(response).every((field) => Array.isArray(field) && !field.length)

function reduceResponse(response: unknown, { method, path }: Context['req']) {
  if (UNCHANGED_PATHS.test(path)) return response
  if (method !== 'GET' && ID_ONLY_PATHS.test(path) && !WHOLE_RECORD_PATHS.test(path)) return keepOnlyIds(response)
  return OPTIONAL_LIST_PATHS.test(path) && hasOnlyEmptyLists(response) ? {} : removeEmptyFields(response)
}

/** Removes optional data from the responses, so that tests find screens that rely on it. */
export async function removeOptionalData(c: Context, next: Next) {
  await next()
  if (c.res.ok && c.res.headers.get('content-type')?.includes('json'))
    c.res = Response.json(reduceResponse(await c.res.json(), c.req), c.res)
}
