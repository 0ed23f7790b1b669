import { useQueryClient } from '@tanstack/react-query'
import { switchFirmCompany } from '#kit/topbar/sessionChanges.ts'
import { ArrowRightIcon } from '#locale/brivokUiIcons.ts'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import type { ClientCompany } from './records.ts'
import type { FirmWrites } from './useFirmWrites.ts'

type Props = { client: ClientCompany; enterWrites: FirmWrites; variant?: 'dark' | 'outline' }

export function EnterButton({ client: { org_id, nombre, actual }, enterWrites, variant }: Props) {
  const cache = useQueryClient()
  if (actual) return null
  return (
    <WriteButton
      compact
      variant={variant}
      writes={enterWrites}
      name={org_id}
      aria-label={`Entrar a ${nombre}`}
      className="print:hidden"
      onClick={() => enterWrites.run(org_id, { send: () => switchFirmCompany(cache, org_id) })}
    >
      Entrar
      <ArrowRightIcon />
    </WriteButton>
  )
}
