import { memo, type SyntheticEvent, useCallback } from 'react'
import { Card } from '#core/ui/Card.tsx'
import { ClientHeading } from './ClientHeading.tsx'
import { updateObligation } from './firmApi.ts'
import { ObligationTile } from './ObligationTile.tsx'
import type { ClientObligations, ObligationState } from './records.ts'
import type { FirmWrites, Tell } from './useFirmWrites.ts'

type Props = { client: ClientObligations; periodo: string; filing: FirmWrites; entering: FirmWrites; tell: Tell }

const MOVING_KEYS = ['Tab', 'Escape']

function hold(event: SyntheticEvent & { key?: string }) {
  if (MOVING_KEYS.includes(event.key ?? '')) return
  event.preventDefault()
  event.stopPropagation()
}

export const ObligationsCard = memo(function ObligationsCard({ client, periodo, filing, entering, tell }: Props) {
  const { org_id, nombre } = client
  const { run, running, resting } = filing
  const change = useCallback(
    (clave: string, estado: ObligationState) =>
      run(`${org_id} ${clave}`, {
        send: () => updateObligation({ org_id, periodo, clave, estado }),
        refresh: [['estudio-obligaciones', periodo]],
      }),
    [run, org_id, periodo],
  )

  return (
    <Card className="grid @4xl:grid-cols-[minmax(0,1fr)_27rem] grid-cols-1 gap-3 p-4.5 max-sm:p-3">
      <ClientHeading client={client} entering={entering} tell={tell} />
      {/* The group rests as a whole: disabling each control would drop the focus, and redraw hundreds of them twice. */}
      <fieldset
        aria-label={`Obligaciones de ${nombre}`}
        aria-disabled={resting}
        onClickCapture={resting ? hold : undefined}
        onKeyDownCapture={resting ? hold : undefined}
        className="col-span-full grid min-w-0 @min-[39rem]:grid-cols-4 grid-cols-2 gap-2"
      >
        {client.obligaciones.map((obligation) => (
          <ObligationTile
            key={obligation.clave}
            obligation={obligation}
            company={nombre}
            saving={running === `${org_id} ${obligation.clave}`}
            onChange={change}
          />
        ))}
      </fieldset>
    </Card>
  )
})
