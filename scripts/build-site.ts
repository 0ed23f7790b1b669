import { readFileSync } from 'node:fs'
import { extname, join } from 'node:path'
import { getMimeType } from 'hono/utils/mime'
import { build, type Plugin, type Rolldown } from 'vite'
import { renderConnectorPage } from '../portal/site/connector/connectorPage.ts'
import { renderRevocationPage } from '../portal/site/revocation/revocationPage.ts'
import { readSiteSettings, type SiteSettings } from '../portal/site/siteSettings.ts'
import { FONT_FILE, ROOT } from './folders.ts'

/** The oldest browsers that the portal supports. For these, the build replaces nested styles, for example. */
export const OLDEST_BROWSERS = ['chrome109', 'edge109', 'firefox128', 'safari16.4']

/** Builds a script or stylesheet that contains everything it needs, so that any page can include it. */
export async function bundleIntoOneFile(entry: string, define?: Record<string, string>) {
  const result = await build({
    root: ROOT,
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    define,
    build: {
      write: false,
      target: OLDEST_BROWSERS,
      rolldownOptions: {
        input: join(ROOT, entry),
        // Do not include the font of the static pages, which is a separate file.
        external: '/site/manrope.woff2',
        // With `iife`, a stylesheet would become a script.
        output: { format: entry.endsWith('.css') ? 'es' : 'iife' },
      },
    },
  })
  if (!('output' in result)) throw new Error(`${entry} did not build into one file.`)
  const file = result.output[0] as Rolldown.OutputChunk | Rolldown.OutputAsset
  return file.type === 'chunk' ? file.code : file.source
}

const bundleSiteScript = (entry: string, { siteDomain }: SiteSettings) =>
  bundleIntoOneFile(`portal/site/${entry}`, { SITE_DOMAIN: JSON.stringify(siteDomain) })

const FILES = new Map<string, (settings: SiteSettings) => string | Uint8Array | Promise<string | Uint8Array>>([
  ['arrepentimiento/index.html', (settings) => String(renderRevocationPage(settings))],
  ['arrepentimiento/script.js', (settings) => bundleSiteScript('revocation/script.ts', settings)],
  ['conectores/chatgpt-claude/index.html', (settings) => String(renderConnectorPage(settings))],
  ['conectores/chatgpt-claude/script.js', (settings) => bundleSiteScript('connector/script.ts', settings)],
  ['gallimantra-metrics.js', (settings) => bundleSiteScript('metrics/script.ts', settings)],
  ['site/site.css', () => bundleIntoOneFile('portal/site/allStyles.css')],
  ['site/manrope.woff2', () => readFileSync(FONT_FILE)],
])

/** Adds the static pages and the script that measures visits to the portal's build and to its development server. */
export function addSitePages(): Plugin {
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
