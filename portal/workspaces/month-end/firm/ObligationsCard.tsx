import { memo, useCallback, useMemo } from 'react'
import { Card } from '#core/ui/Card.tsx'
import { ClientHeading } from './ClientHeading.tsx'
import { DisabledGroup } from './DisabledGroup.tsx'
import { updateObligation } from './firmApi.ts'
import { ObligationTile } from './ObligationTile.tsx'
import type { ClientObligations, FilingObligation, ObligationState } from './records.ts'
import type { FirmWrites, ShowOutcome } from './useFirmWrites.ts'

type Props = {
  client: ClientObligations
  periodo: string
  filingWrites: FirmWrites
  companySwitchWrites: FirmWrites
  showOutcome: ShowOutcome
}

export const ObligationsCard = memo(function ObligationsCard({
  client,
  periodo,
  filingWrites,
  companySwitchWrites,
  showOutcome,
}: Props) {
  const { org_id, nombre, obligaciones } = client
  const { run, running, busy } = filingWrites
  const change = useCallback(
    ({ clave, estado: shown }: FilingObligation, estado: ObligationState) =>
      run(`${org_id} ${clave}`, {
        send: () => updateObligation({ org_id, periodo, clave, estado }, shown),
        refresh: [['estudio-obligaciones', periodo]],
      }),
    [run, org_id, periodo],
  )
  const saving = obligaciones.find(({ clave }) => running === `${org_id} ${clave}`)

  // Memoize the tiles. While a filing of another company is being saved, this group is disabled, but its tiles need not
  // re-render.
  const tiles = useMemo(
    () =>
      obligaciones.map((obligation) => (
        <ObligationTile
          key={obligation.clave}
          obligation={obligation}
          company={nombre}
          saving={obligation === saving}
          onChange={change}
        />
      )),
    [obligaciones, nombre, saving, change],
  )

  return (
    <Card className="grid @4xl:grid-cols-[minmax(0,1fr)_27rem] grid-cols-1 gap-3 p-4.5 max-sm:p-3">
      <ClientHeading client={client} companySwitchWrites={companySwitchWrites} showOutcome={showOutcome} />
      <DisabledGroup
        label={`Obligaciones de ${nombre}`}
        disabled={busy}
        className="col-span-full grid min-w-0 @min-[39rem]:grid-cols-4 grid-cols-2 gap-2"
      >
        {tiles}
      </DisabledGroup>
    </Card>
  )
})
