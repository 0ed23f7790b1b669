import { basename, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { build, preview } from 'vite'
import { ROOT } from '#scripts/folders.ts'
import { openBrowserContext } from './browser.ts'

/**
 * Builds the `index.html` of a folder with the portal's configuration, and opens it. For measuring a component without
 * the rest of its screen.
 */
export async function openComponentPage(folder: URL) {
  const root = fileURLToPath(folder)
  const config = {
    configFile: join(ROOT, 'vite.config.ts'),
    root,
    logLevel: 'warn' as const,
    build: { outDir: join(ROOT, '.cache', basename(root)) },
    preview: { host: '127.0.0.1', port: 0 },
  }
  await build(config)
  const server = await preview(config)
  const { context, closeContext } = await openBrowserContext({
    locale: 'es-AR',
    viewport: { width: 1440, height: 900 },
  })
  const page = await context.newPage()
  await page.goto(server.resolvedUrls?.local[0] ?? '')
  return {
    page,
    async [Symbol.asyncDispose]() {
      await closeContext()
      await server.close()
    },
  }
}
