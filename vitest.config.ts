import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { playwright } from '@vitest/browser-playwright'
import { defineConfig } from 'vitest/config'
import { chromiumLaunchOptions, TEST_TIME_ZONE } from './scripts/chromium.ts'

const env = { TZ: TEST_TIME_ZONE }
const alone = { restoreMocks: true, unstubGlobals: true }

export default defineConfig({
  cacheDir: '.cache/vitest',
  test: {
    projects: [
      {
        test: {
          name: 'logic',
          include: ['{portal,src,window-chrome,demo,scripts,tests}/**/*.test.ts'],
          setupFiles: ['tests/support/logicSetup.ts'],
          testTimeout: 20_000,
          env,
          ...alone,
        },
      },
      {
        plugins: [react(), tailwindcss()],
        cacheDir: '.cache/vitest-browser',
        publicDir: 'portal/public',
        // Finding a library in the middle of a run would reload the page under the test.
        optimizeDeps: { entries: ['portal/**/*.tsx', 'tests/support/*.tsx'] },
        test: {
          name: 'browser',
          include: ['{portal,window-chrome}/**/*.test.tsx'],
          setupFiles: ['tests/support/browserSetup.ts'],
          testTimeout: 30_000,
          expect: { poll: { timeout: 5000 } },
          ...alone,
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            viewport: { width: 1280, height: 800 },
            provider: playwright({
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
          globalSetup: ['tests/support/buildFirst.ts'],
          setupFiles: ['tests/support/e2eSetup.ts'],
          testTimeout: 90_000,
          hookTimeout: 60_000,
          // Pages of one context share six connections, and each keeps one for its live events.
          maxConcurrency: 3,
          expect: { poll: { timeout: 15_000 } },
          env,
        },
      },
    ],
  },
})
