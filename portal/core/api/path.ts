declare const encoded: unique symbol

/** A path whose inserted values are encoded. Only `path` and `withQuery` create one. */
export type RequestPath = string & { [encoded]: true }
export type Query = Record<string, string | number | boolean | null | undefined>

function encodeUrlValue(value: string | number, inQuery: boolean): string {
  const text = encodeURIComponent(value)
  // In a path, browsers treat "%2E%2E" like "..", so encode the dots twice.
  return !inQuery && /^\.{1,2}$/.test(text) ? text.replaceAll('.', '%252E') : text
}

/**
 * Builds a path and encodes its values, so that none can change the path's structure: `` path`/conversations/${id}` ``.
 */
export function path(fixed: TemplateStringsArray, ...values: Array<string | number>): RequestPath {
  return values.reduce<string>(
    (text, value, index) => text + encodeUrlValue(value, text.includes('?')) + fixed[index + 1],
    fixed[0] ?? '',
  ) as RequestPath
}

/**
 * Which entries of a query are sent. The rules differ because the endpoints treat null, 0, false and empty values
 * differently.
 */
const QUERY_RULES = {
  filled: (value: unknown) => value != null && value !== '',
  defined: (value: unknown) => value !== undefined,
  notBlank: (value: unknown) => value !== undefined && value !== '',
  truthy: Boolean,
}
export type QueryRule = keyof typeof QUERY_RULES

export function queryString(query: Query, rule: QueryRule = 'truthy'): string {
  const kept = Object.entries(query).filter(([, value]) => QUERY_RULES[rule](value))
  return kept.length ? `?${new URLSearchParams(kept.map(([key, value]) => [key, String(value)]))}` : ''
}

/** Adds a query to a path. If `base` ends in `?`, the `?` stays even if no entry is sent. */
export function withQuery(base: RequestPath, query: Query, rule: QueryRule = 'filled'): RequestPath {
  const text = queryString(query, rule)
  return (base + (base.includes('?') ? text.replace('?', base.endsWith('?') ? '' : '&') : text)) as RequestPath
}

/** Returns the URL of an endpoint, for links, images and streams that do not go through `apiRequest`. */
export const apiUrl = (endpoint: RequestPath) => `/api${endpoint}`
