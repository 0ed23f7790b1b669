import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { LockIcon } from '#locale/brivokUiIcons.ts'
import { credentialTexts } from '#locale/texts/credentials.ts'
import { useTexts } from '#locale/translate.ts'
import { SecureConnectionDialog } from './SecureConnectionDialog.tsx'

type Props = { workerRequestId: string; nombre: string; cid?: string; onSaved?: () => void }

export function SecureConnectionLauncher({ workerRequestId, nombre, cid, onSaved }: Props) {
  const t = useTexts(credentialTexts)
  const { run, busy, error } = useAction()
  const [openConnection, setOpenConnection] = useState<{ id: string; nombre: string }>()
  const [saved, setSaved] = useState(false)

  async function open() {
    const connection = await apiClient.createSecureConnection({ workerRequestId })
    if (connection.estado === 'guardada') setSaved(true)
    else setOpenConnection({ id: connection.id, nombre: connection.nombre || nombre })
  }

  function finish() {
    setSaved(true)
    onSaved?.()
  }

  if (saved) return <ActionLine notice={<span lang="es">La conexión ya está guardada.</span>} />
  return (
    <div className="flex flex-wrap items-center gap-2">
      {/* Use `aria-disabled`, since a disabled button could not receive the focus again when the dialog closes. */}
      <Button variant="dark" aria-disabled={busy} onClick={() => run(open)}>
        <LockIcon />
        {t(busy ? 'cred.opening' : 'cred.load_here')}
      </Button>
      <ActionLine error={error} />
      {openConnection && (
        <SecureConnectionDialog
          {...openConnection}
          cid={cid}
          onSaved={finish}
          open
          onOpenChange={() => setOpenConnection(undefined)}
        />
      )}
    </div>
  )
}
