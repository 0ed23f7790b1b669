declare const encoded: unique symbol

/** A path whose inserted values are encoded. Only `path` and `withQuery` make one. */
export type RequestPath = string & { [encoded]: true }
export type Query = Record<string, string | number | boolean | null | undefined>

function encode(value: string | number, inQuery: boolean): string {
  const text = encodeURIComponent(value)
  // Browsers resolve "." and ".." as steps of a path even when they are encoded once.
  return !inQuery && /^\.{1,2}$/.test(text) ? text.replaceAll('.', '%252E') : text
}

/** `` path`/conversations/${id}` ``: no value can leave its place. */
export function path(fixed: TemplateStringsArray, ...values: Array<string | number>): RequestPath {
  return values.reduce<string>(
    (text, value, index) => text + encode(value, text.includes('?')) + fixed[index + 1],
    fixed[0] ?? '',
  ) as RequestPath
}

/** Which entries of a filter record travel. */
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

/** A base that ends in `?` keeps it when no entry travels. */
export function withQuery(base: RequestPath, query: Query, rule: QueryRule = 'filled'): RequestPath {
  const text = queryString(query, rule)
  return (base + (base.includes('?') ? text.replace('?', base.endsWith('?') ? '' : '&') : text)) as RequestPath
}

/** The address of an endpoint, for links, pictures and streams that do not go through `apiRequest`. */
export const apiUrl = (endpoint: RequestPath) => `/api${endpoint}`
