import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { playwright } from '@vitest/browser-playwright'
import { defineConfig } from 'vitest/config'
import { chromiumLaunchOptions, TEST_TIME_ZONE } from './scripts/chromium.ts'
import { STEP_LIMIT_MS, TEST_LIMIT_MS } from './tests/support/timeouts.ts'

const env = { TZ: TEST_TIME_ZONE }
const alone = { restoreMocks: true, unstubGlobals: true }
const timeouts = {
  testTimeout: TEST_LIMIT_MS,
  hookTimeout: TEST_LIMIT_MS,
  expect: { poll: { timeout: STEP_LIMIT_MS } },
}
const endToEnd = {
  globalSetup: ['tests/support/buildFirst.ts'],
  setupFiles: ['tests/support/e2eSetup.ts'],
  ...timeouts,
  // Pages of one browser context share six connections, and each page keeps one open for its live events.
  maxConcurrency: 3,
}

export default defineConfig({
  cacheDir: '.cache/vitest',
  test: {
    projects: [
      {
        test: {
          name: 'logic',
          include: ['{portal,src,window-chrome,demo,scripts,tests}/**/*.test.ts'],
          setupFiles: ['tests/support/logicSetup.ts'],
          ...timeouts,
          env,
          ...alone,
        },
      },
      {
        plugins: [react(), tailwindcss()],
        cacheDir: '.cache/vitest-browser',
        publicDir: 'portal/public',
        // Otherwise the page would reload in the middle of a test whenever a new library is found.
        optimizeDeps: { entries: ['portal/**/*.tsx', 'portal/**/*Worker.ts', 'tests/support/*.tsx'] },
        test: {
          name: 'browser',
          include: ['{portal,window-chrome}/**/*.test.tsx'],
          setupFiles: ['tests/support/browserSetup.ts'],
          ...timeouts,
          ...alone,
          browser: {
            enabled: true,
            headless: true,
            // The first page waits until every library is bundled, which can take over a minute on a busy machine.
            connectTimeout: 600_000,
            screenshotFailures: false,
            viewport: { width: 1280, height: 800 },
            provider: playwright({
              // Otherwise a click on a missing element would wait for as long as the whole test may take.
              actionTimeout: STEP_LIMIT_MS,
              launchOptions: chromiumLaunchOptions(),
              contextOptions: { timezoneId: TEST_TIME_ZONE, locale: 'es-AR' },
            }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
      {
        test: {
          name: 'e2e',
          include: ['tests/**/*.e2e.ts'],
          ...endToEnd,
          env,
        },
      },
      {
        // Runs some of the tests again, with a server that sends only what the portal may rely on
        // (`demo/removeOptionalData.ts`).
        test: {
          name: 'lean',
          include: [
            'tests/responseChecks.test.ts',
            'tests/e2e/{issuers,invoice-editor,counter,stock,purchases,payroll,books,own-tables,conversation}.e2e.ts',
          ],
          ...endToEnd,
          env: { ...env, LEAN_SERVER: 'yes' },
        },
      },
    ],
  },
})
