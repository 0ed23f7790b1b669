import { memo } from 'react'
import { joinWithDots } from '#base/text.ts'
import { CardDescription, CardHeader, CardTitle, Panel } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { pluralize } from '../../shared/pluralize.ts'
import { ClosingProgress } from '../ClosingProgress.tsx'
import { levelTone } from '../closeTones.ts'
import { FindingText } from '../FindingText.tsx'
import { SEMAPHORE_LEVELS } from './firmRules.ts'
import type { FirmClient } from './records.ts'
import { SwitchCompanyButton } from './SwitchCompanyButton.tsx'
import type { FirmWrites } from './useFirmWrites.ts'

/**
 * Shows the state of one area. Areas without problems have no background, so that problems stand out among many
 * clients.
 */
function AreaChip({ area: { titulo, resumen, estado } }: { area: FirmClient['areas'][number] }) {
  return (
    <li title={resumen} className="flex">
      <Pill tone={levelTone(estado)} className={classNames('relative', estado === 'ok' && 'bg-transparent')}>
        <span className="size-1.5 rounded-full bg-current" />
        {titulo}
        <span className="sr-only">: {resumen}</span>
      </Pill>
    </li>
  )
}

export const ClientCard = memo(function ClientCard({
  client,
  companySwitchWrites,
}: {
  client: FirmClient
  companySwitchWrites: FirmWrites
}) {
  const { semaforo, actual, hallazgos } = client
  return (
    <Panel className={classNames('flex h-full flex-col gap-3.5 p-4.5', actual && 'border-accent')}>
      <CardHeader>
        <div className="min-w-0 flex-1">
          <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
            <CardTitle as="h2" className="wrap-anywhere whitespace-normal">
              {client.nombre}
            </CardTitle>
            {actual && <Pill tone="accent">Activa</Pill>}
            <Pill tone={levelTone(semaforo)}>
              {SEMAPHORE_LEVELS.find(({ value }) => value === semaforo)?.label ?? 'Revisar'}
            </Pill>
          </div>
          <CardDescription className="mt-0.5 whitespace-normal">
            {joinWithDots(
              client.pais,
              client.moneda,
              pluralize(client.alertas, 'bloqueo', 'bloqueos'),
              pluralize(client.atenciones, 'advertencia', 'advertencias'),
            )}
          </CardDescription>
        </div>
        <SwitchCompanyButton client={client} companySwitchWrites={companySwitchWrites} variant="dark" />
      </CardHeader>
      <ClosingProgress label="Cierre mensual continuo" percent={client.porcentaje_cierre} />
      <ul className="flex flex-wrap gap-1 empty:hidden">
        {client.areas.map((area) => (
          <AreaChip key={area.id} area={area} />
        ))}
      </ul>
      <ul className="grid gap-1.5 border-t pt-3 empty:hidden">
        {hallazgos?.map(({ texto }, index) => (
          <li key={index} className="min-w-0">
            <FindingText text={texto} />
          </li>
        ))}
      </ul>
    </Panel>
  )
})
