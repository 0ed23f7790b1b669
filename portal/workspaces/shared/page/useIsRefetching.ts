import { useIsFetching } from '@tanstack/react-query'
import type { CacheName } from '#core/cacheKeys.ts'

/** Whether anything under these words is being read, by whichever tab. */
export const useIsRefetching = (names: readonly CacheName[]) =>
  useIsFetching({ predicate: ({ queryKey: [name] }) => names.some((own) => own === name) }) > 0
