import { TwoStepForm } from './security/TwoStepForm.tsx'
import { CopyLinkField } from './team/CopyLinkField.tsx'
import { UserRow } from './team/UserRow.tsx'

const doNothing = () => {}
const member = { username: 'administracion.y.proveedores@cooperativa-agricola.example', role: 'member' } as const

export const MembersOfEveryRole = () => (
  <ul>
    <UserRow me="" member={{ ...member, name: 'María de los Ángeles Etcheverry Salvatierra', two_factor: true }} />
    <UserRow me="" member={{ ...member, name: '', disabled: true }} />
    <UserRow me="" member={{ ...member, name: 'Soporte', role: 'admin', staff: true }} />
  </ul>
)
export const ALink = () => <CopyLinkField path={`/invite/${'k3Yq'.repeat(8)}`} />
export const ARejectedCode = () => (
  <TwoStepForm
    task={{ kind: 'recovery' }}
    busy={false}
    error="El código no es correcto."
    onSubmit={doNothing}
    onCancel={doNothing}
  />
)
