import '#core/cacheKeys.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames
    extends Names<'archivo-vista' | 'connections' | 'feedback' | 'job' | 'sftp' | 'approval' | 'task-history'> {}
}
