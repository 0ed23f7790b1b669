import { useQueryClient } from '@tanstack/react-query'
import { switchFirmCompany } from '#kit/topbar/sessionChanges.ts'
import { ArrowRightIcon } from '#locale/brivokUiIcons.ts'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import type { ClientCompany } from './records.ts'
import type { FirmWrites } from './useFirmWrites.ts'

type Props = { client: ClientCompany; companySwitchWrites: FirmWrites; variant?: 'dark' | 'outline' }

export function SwitchCompanyButton({ client: { org_id, nombre, actual }, companySwitchWrites, variant }: Props) {
  const cache = useQueryClient()
  if (actual) return null
  return (
    <WriteButton
      compact
      variant={variant}
      writes={companySwitchWrites}
      name={org_id}
      aria-label={`Entrar a ${nombre}`}
      className="print:hidden"
      onClick={() => companySwitchWrites.run(org_id, { send: () => switchFirmCompany(cache, org_id) })}
    >
      Entrar
      <ArrowRightIcon />
    </WriteButton>
  )
}
