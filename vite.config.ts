import { fileURLToPath } from 'node:url'
import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'
import { CHUNK_GROUPS, separateIcons } from './scripts/build-chunks.ts'
import { addSitePages, OLDEST_BROWSERS } from './scripts/build-site.ts'
import { compileDuringDownload, preloadFrame } from './scripts/build-start.ts'
import { speedUpSelectors } from './scripts/build-styles.ts'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))

export default defineConfig({
  root: here('portal'),
  cacheDir: here('.cache/vite'),
  plugins: [
    react(),
    tailwindcss(),
    speedUpSelectors(),
    addSitePages(),
    separateIcons(),
    preloadFrame(),
    compileDuringDownload(),
  ],
  build: {
    target: OLDEST_BROWSERS,
    outDir: here('dist/portal'),
    emptyOutDir: true,
    reportCompressedSize: false,
    chunkSizeWarningLimit: 2000,
    modulePreload: { polyfill: false },
    license: { fileName: 'portal.notices.json' },
    rolldownOptions: { output: { codeSplitting: { groups: CHUNK_GROUPS } } },
  },
  // Complete names instead of a prefix, so that no other variable of the build ends up in the page.
  envPrefix: [
    'BRIVOK_CLAUDE_SETTINGS_URL',
    'BRIVOK_CHATGPT_SETTINGS_URL',
    'BRIVOK_CURSOR_AUTHORITY',
    'BRIVOK_GOOGLE_AUTH_ORIGIN',
    'BRIVOK_ARCA_SITE_URL',
  ],
})
