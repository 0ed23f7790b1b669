import { useIsFetching } from '@tanstack/react-query'
import type { CacheName } from '#core/cacheKeys.ts'

/** Returns whether any query whose key begins with one of these names is being fetched, in any tab of the page. */
export const useIsRefetching = (names: readonly CacheName[]) =>
  useIsFetching({ predicate: ({ queryKey: [name] }) => names.some((own) => own === name) }) > 0
