import { withReason } from '#core/api/errors.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { RetryLink } from '#kit/actions/RetryLink.tsx'

type Props = { query: { error: unknown; refetch: () => unknown }; lead?: string }

/** For a reading under an open form, which must not give way to its failure. */
export function ReadingFailure({ query: { error, refetch }, lead = 'No pudimos cargar los datos.' }: Props) {
  if (!error) return null
  return (
    <ActionLine
      error={
        <>
          {withReason(lead, error)}
          <RetryLink onClick={refetch} />
        </>
      }
    />
  )
}
