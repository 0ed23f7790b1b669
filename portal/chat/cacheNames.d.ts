import '#core/cacheKeys.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'assistant-options' | 'memoria' | 'proposals' | 'recap' | 'sociedades'> {}
}
