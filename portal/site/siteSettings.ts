import { readAssistantAddresses } from '#core/connector.ts'
import packaged from '../../packaging/settings.json' with { type: 'json' }

/** Each setting comes from the environment of the build, by its name here with `BRIVOK_` before it. */
export function readSiteSettings(environment: Record<string, string | undefined>) {
  const setting = (name: string, fallback: string) => environment[`BRIVOK_${name}`]?.trim() || fallback
  const siteDomain = setting('SITE_DOMAIN', 'gallimantra.example').toLowerCase()
  const contactEmail = setting('CONTACT_EMAIL', `contacto@${siteDomain}`)
  return {
    /** The parent domain of the maker's sites: the measurement's cookies hold for all of them. */
    siteDomain,
    makerSite: setting('MAKER_SITE', `https://${siteDomain}/`),
    /** Where a revocation can be asked for by mail. */
    contactEmail,
    supportEmail: setting('SUPPORT_EMAIL', contactEmail),
    /** Begins the connector's address and the canonical addresses. By default, the desktop program's server. */
    portalOrigin: new URL(setting('PORTAL_ORIGIN', setting('SERVER_URL', packaged.SERVER_URL))).origin,
    ...readAssistantAddresses(environment),
  }
}

export type SiteSettings = ReturnType<typeof readSiteSettings>
