/** The fields of a query that the shared components use. */
export type QueryState = { error: unknown; isFetched: boolean; isFetching: boolean; refetch: () => unknown }

/**
 * Returns the data, or undefined if refetching it failed, so that tiles and counts do not show outdated figures as
 * current.
 */
export const dataUnlessFailed = <Data>({ data, error }: { data: Data | undefined; error: unknown }) =>
  error ? undefined : data
