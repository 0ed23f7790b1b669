import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { AuthAlert } from '../../account/shell/AuthControls.tsx'
import { AUTH_LINK_CLASS, AUTH_SUBMIT_CLASS } from '../../account/shell/authClasses.ts'
import { useAccountForm } from '../../account/useAccountForm.ts'
import { apiClient } from '../../api/apiClient.ts'
import { errorMessage } from '../../api/errors.ts'
import type { CurrentUser } from '../../api/sessionRecords.ts'
import { SmallPrint } from '../SingleCardPage.tsx'
import { BackToBrivokLink, WhatsappCard } from './WhatsappCard.tsx'

type Props = { token: string; user: Pick<CurrentUser, 'name' | 'username' | 'org'> }

function CodeToSend({ code }: { code: string }) {
  return (
    <WhatsappCard withCode>
      <p
        role="status"
        className="select-all rounded-card bg-accent-soft px-3 py-5 text-center text-accent text-title tracking-widest"
      >
        VINCULAR {code}
      </p>
      <SmallPrint>
        El código vence en unos minutos. La vinculación se completa al enviarlo desde tu teléfono.
      </SmallPrint>
      <BackToBrivokLink className={`${AUTH_LINK_CLASS} justify-self-center`}>Volver a BRIVOK</BackToBrivokLink>
    </WhatsappCard>
  )
}

export function ConfirmLink({ token, user }: Props) {
  const [code, setCode] = useState<string>()
  const preview = useQuery({
    queryKey: ['whatsapp-preview', token, user.username],
    queryFn: () => apiClient.whatsappLink(token, false),
    retry: false,
  })
  const link = useAccountForm({
    initial: {},
    async send() {
      setCode((await apiClient.whatsappLink(token, true)).codigo)
    },
  })

  if (code) return <CodeToSend code={code} />
  return (
    <WhatsappCard>
      <div className="rounded-card bg-soft px-4 py-3.5">
        <p className="font-semibold text-card">{user.name}</p>
        <p className="text-muted">{user.username}</p>
        <p className="text-muted">{user.org}</p>
        {preview.data?.telefono && (
          <div className="mt-3 border-t pt-3">
            <p className="font-semibold">WhatsApp {preview.data.telefono}</p>
            <p className="text-muted">
              Continuá solo si este número es tuyo. Si es de otra persona, le darías acceso a tu cuenta.
            </p>
          </div>
        )}
      </div>
      <button
        type="button"
        className={AUTH_SUBMIT_CLASS}
        disabled={link.busy || !preview.isSuccess}
        onClick={link.submit}
      >
        {link.busy ? 'Vinculando…' : 'Vincular esta cuenta'}
      </button>
      <SmallPrint>
        Podés quitar el acceso en Configuración → Canales. En grupos, te enviamos tus datos por privado.
      </SmallPrint>
      <AuthAlert text={link.error || (preview.error ? errorMessage(preview.error) : undefined)} />
    </WhatsappCard>
  )
}
