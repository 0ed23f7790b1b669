import { readAssistantUrls } from '#core/connector.ts'
import packaged from '../../packaging/settings.json' with { type: 'json' }

/**
 * Reads the settings from environment variables of the build. Their names begin with `BRIVOK_`, as in
 * `BRIVOK_SITE_DOMAIN`.
 */
export function readSiteSettings(environment: Record<string, string | undefined>) {
  const setting = (name: string, fallback: string) => environment[`BRIVOK_${name}`]?.trim() || fallback
  const siteDomain = setting('SITE_DOMAIN', 'gallimantra.example').toLowerCase()
  const contactEmail = setting('CONTACT_EMAIL', `contacto@${siteDomain}`)
  return {
    /** The parent domain of the maker's sites. The measurement's cookies are valid for all of them. */
    siteDomain,
    makerSite: setting('MAKER_SITE', `https://${siteDomain}/`),
    /** The address for requesting a revocation by mail. */
    contactEmail,
    supportEmail: setting('SUPPORT_EMAIL', contactEmail),
    /** The origin of the connector's URL and of the canonical URLs. By default the desktop program's server. */
    portalOrigin: new URL(setting('PORTAL_ORIGIN', setting('SERVER_URL', packaged.SERVER_URL))).origin,
    ...readAssistantUrls(environment),
  }
}

export type SiteSettings = ReturnType<typeof readSiteSettings>
