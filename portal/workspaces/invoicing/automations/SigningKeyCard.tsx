import { useEffect, useRef } from 'react'
import type { ApiConnectionAccess } from '#core/api/invoicing/connectionRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { CopyButton } from '#kit/actions/CopyButton.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { PasswordIcon } from '#locale/brivokUiIcons.ts'
import { WorkspaceCard } from '../parts/WorkspaceCard.tsx'

type Props = { access: ApiConnectionAccess; onKeyStored: () => void }

export function SigningKeyCard({ access, onKeyStored }: Props) {
  // Focus the key to scroll it into view. It is shown only once, and the user may have requested it from far down the
  // page.
  const keyField = useRef<HTMLInputElement>(null)
  useEffect(() => {
    if (access.key) keyField.current?.focus()
  }, [access])

  return (
    <WorkspaceCard
      title="Acceso para tu integración"
      icon={PasswordIcon}
      description="Compartilo con quien conecta tu sistema. La clave se muestra una sola vez; guardala en un lugar seguro."
    >
      <div className="grid @xl:grid-cols-2 grid-cols-1 gap-x-4 gap-y-3">
        <Field label="Dirección de recepción">
          <TextInput readOnly value={access.url} />
        </Field>
        <Field label="Clave de firma">
          <TextInput ref={keyField} readOnly type="password" autoComplete="off" value={access.key} />
        </Field>
      </div>
      <div className="flex flex-wrap items-center gap-2">
        <CopyButton showLabel label="Copiar clave" text={access.key} />
        <CopyButton showLabel label="Copiar dirección" text={access.url} />
        <ActionButton variant="dark" onClick={onKeyStored}>
          Ya la guardé
        </ActionButton>
      </div>
    </WorkspaceCard>
  )
}
