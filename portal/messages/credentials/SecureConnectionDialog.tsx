import { useEffect, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { SecureConnection } from '#core/api/platformRecords.ts'
import { EmptyState, FailedState } from '#kit/loading/ScreenState.tsx'
import { credentialTexts } from '#locale/texts/credentials.ts'
import { useTexts } from '#locale/translate.ts'
import { CredentialDialog, type DialogControl } from './CredentialForm.tsx'
import { SecureConnectionForm } from './SecureConnectionForm.tsx'

type FormProps = { id: string; cid?: string; onSaved?: () => void }

/** Fetches the connection each time the dialog opens. The response is not cached, since it contains access data. */
function ConnectionFormLoader({ id, onRetry, ...form }: FormProps & { onRetry: () => void }) {
  const t = useTexts(credentialTexts)
  const [response, setResponse] = useState<{ connection: SecureConnection } | { error: unknown }>()

  useEffect(() => {
    apiClient.secureConnection(id).then(
      (connection) => setResponse({ connection }),
      (error) => setResponse({ error }),
    )
  }, [id])

  if (!response) return <EmptyState className="animate-pulse">{t('cred.preparing')}</EmptyState>
  if ('error' in response) return <FailedState error={response.error} onRetry={onRetry} />
  return <SecureConnectionForm connection={response.connection} {...form} />
}

export function SecureConnectionDialog({ id, cid, onSaved, ...dialog }: FormProps & DialogControl) {
  const [attempt, setAttempt] = useState(0)

  function finish() {
    onSaved?.()
    dialog.onOpenChange(false)
  }

  return (
    <CredentialDialog {...dialog}>
      <ConnectionFormLoader
        key={`${id} ${attempt}`}
        id={id}
        cid={cid}
        onSaved={finish}
        onRetry={() => setAttempt(attempt + 1)}
      />
    </CredentialDialog>
  )
}
