import { FailedLine } from '#kit/actions/FailedLine.tsx'

type Props = { query: { error: unknown; refetch: () => unknown }; lead?: string }

/** For a reading under an open form, which must not give way to its failure. */
export function FetchError({ query: { error, refetch }, lead = 'No pudimos cargar los datos.' }: Props) {
  return error ? <FailedLine lead={lead} error={error} onRetry={refetch} /> : null
}
