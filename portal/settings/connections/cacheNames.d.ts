import type { Names } from '#core/cacheKeys.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'accounts' | 'figma' | 'figma-app' | 'mcp' | 'plugins' | 'scrapers' | 'sites'> {}
}
