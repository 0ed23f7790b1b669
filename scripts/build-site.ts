import { readFileSync } from 'node:fs'
import { extname, join } from 'node:path'
import { getMimeType } from 'hono/utils/mime'
import { Features, transform } from 'lightningcss'
import { build, type Plugin } from 'vite'
import { renderConnectorPage } from '../portal/site/connector/connectorPage.ts'
import { renderRevocationPage } from '../portal/site/revocation/revocationPage.ts'
import { readSiteSettings, type SiteSettings } from '../portal/site/siteSettings.ts'
import { FONT_FILE, ROOT } from './folders.ts'

const STYLES = [
  'portal/core/account/shell/authPalette.css',
  'portal/site/site.css',
  'portal/site/revocation/revocation.css',
  'portal/site/connector/connector.css',
]

const readProjectFile = (file: string) => readFileSync(join(ROOT, file))

/** Builds a script that contains everything it needs, so that any page can include it. */
export async function bundleStandaloneScript(entry: string, define?: Record<string, string>): Promise<string> {
  const result = await build({
    root: ROOT,
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    define,
    build: { write: false, rolldownOptions: { input: join(ROOT, entry), output: { format: 'iife' } } },
  })
  if (!('output' in result)) throw new Error(`${entry} did not build into one file.`)
  return result.output[0].code
}

/** Returns the styles without nested rules, which Chrome 109 and Safari 16.4 do not support. */
function bundleSiteStyles() {
  const code = Buffer.from(STYLES.map(readProjectFile).join('\n'))
  return transform({ filename: 'site.css', code, include: Features.Nesting }).code
}

const bundleSiteScript = (entry: string, { siteDomain }: SiteSettings) =>
  bundleStandaloneScript(`portal/site/${entry}`, { SITE_DOMAIN: JSON.stringify(siteDomain) })

const FILES = new Map<string, (settings: SiteSettings) => string | Uint8Array | Promise<string>>([
  ['arrepentimiento/index.html', (settings) => String(renderRevocationPage(settings))],
  ['arrepentimiento/script.js', (settings) => bundleSiteScript('revocation/script.ts', settings)],
  ['conectores/chatgpt-claude/index.html', (settings) => String(renderConnectorPage(settings))],
  ['conectores/chatgpt-claude/script.js', (settings) => bundleSiteScript('connector/script.ts', settings)],
  ['gallimantra-metrics.js', (settings) => bundleSiteScript('metrics/script.ts', settings)],
  ['site/site.css', bundleSiteStyles],
  ['site/manrope.woff2', () => readFileSync(FONT_FILE)],
])

/** Adds the static pages and the script that measures visits to the portal's build and to its development server. */
export function sitePages(): Plugin {
  const settings = readSiteSettings(process.env)
  return {
    name: 'site-pages',
    async generateBundle() {
      for (const [fileName, createContent] of FILES)
        this.emitFile({ type: 'asset', fileName, source: await createContent(settings) })
    },
    configureServer(server) {
      server.middlewares.use(async (request, response, next) => {
        const file = request.url?.replace(/\?.*/, '').replace(/\/$/, '/index.html').slice(1) ?? ''
        const createContent = FILES.get(file)
        if (!createContent) return next()
        try {
          response.setHeader('content-type', getMimeType(extname(file)) ?? '').end(await createContent(settings))
        } catch (error) {
          next(error)
        }
      })
    },
  }
}
