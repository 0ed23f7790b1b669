import { FailedLine } from '#kit/actions/FailedLine.tsx'

type Props = { query: { error: unknown; refetch: () => unknown }; lead?: string }

/** Shows the error of a query next to an open form, without replacing the form. */
export function FetchError({ query: { error, refetch }, lead = 'No pudimos cargar los datos.' }: Props) {
  return error ? <FailedLine lead={lead} error={error} onRetry={refetch} /> : null
}
