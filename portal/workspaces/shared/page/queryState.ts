/** What the shared pieces ask of a query. */
export type QueryState = { error: unknown; isFetched: boolean; isFetching: boolean; refetch: () => unknown }

/** For tiles and counts: figures that could not be read again are not shown as if they still held. */
export const dataUnlessFailed = <Data>({ data, error }: { data: Data | undefined; error: unknown }) =>
  error ? undefined : data
