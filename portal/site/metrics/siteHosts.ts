/** The parent domain of the maker's sites. The build replaces this name with the value from `siteSettings.ts`. */
declare const SITE_DOMAIN: string

export const siteDomain = () => SITE_DOMAIN

export const isOwnHost = (host: string) => host === SITE_DOMAIN || host.endsWith(`.${SITE_DOMAIN}`)

/**
 * Returns whether a part of the host name is `label`. The last part does not count: `wa.example.com` has only `wa` and
 * `example`.
 */
export const hasDomainLabel = (host: string, label: string) => host.split('.').slice(0, -1).includes(label)

/** Parses a URL. Does not use `URL.parse`, which is missing in the browsers of some visitors. */
export function parseUrl(url: string, base?: string): URL | undefined {
  try {
    return new URL(url, base)
  } catch {
    return undefined
  }
}
