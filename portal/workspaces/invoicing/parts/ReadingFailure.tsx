import { errorMessage } from '#core/api/errors.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { RetryLink } from '../../shared/page/Notices.tsx'

type Props = { query: { error: unknown; refetch: () => unknown }; lead?: string }

/** For a reading under an open form, which must not give way to its failure. */
export function ReadingFailure({ query: { error, refetch }, lead }: Props) {
  if (!error) return null
  return (
    <ActionLine
      error={
        <>
          {lead} {errorMessage(error)}
          <RetryLink onClick={refetch} />
        </>
      }
    />
  )
}
