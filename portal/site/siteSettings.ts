import { readAiAppUrls } from '#core/aiConnector.ts'
import packaged from '../../packaging/settings.json' with { type: 'json' }

/** Reads the settings from the environment variables of the build, such as `BRIVOK_SITE_DOMAIN`. */
export function readSiteSettings(environment: Record<string, string | undefined>) {
  const setting = (name: string, fallback: string) => environment[`BRIVOK_${name}`]?.trim() || fallback
  const siteDomain = setting('SITE_DOMAIN', 'gallimantra.example').toLowerCase()
  const contactEmail = setting('CONTACT_EMAIL', `contacto@${siteDomain}`)
  return {
    /** The parent domain of the maker's sites. The measurement's cookies are valid for all of them. */
    siteDomain,
    makerSite: setting('MAKER_SITE', `https://${siteDomain}/`),
    /** The address to which customers can also send a revocation by mail. */
    contactEmail,
    supportEmail: setting('SUPPORT_EMAIL', contactEmail),
    /** The server in the connector's URL and in the canonical URLs. By default, the server of the desktop program. */
    portalOrigin: new URL(setting('PORTAL_ORIGIN', setting('SERVER_URL', packaged.SERVER_URL))).origin,
    ...readAiAppUrls(environment),
  }
}

export type SiteSettings = ReturnType<typeof readSiteSettings>
