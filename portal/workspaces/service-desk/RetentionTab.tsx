/*
 * Lists the customers that the server reports as at risk of leaving, each with plan, risk factors,
 * score and current price. One query feeds both the count in the title and the list. ScreenState
 * handles the states in which there is no list to show.
 */
import { useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import { asList } from '#base/values.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { ShieldCheckIcon } from '#locale/brivokUiIcons.ts'
import { PlainList, PlainListItem } from '../shared/page/PlainList.tsx'
import { dataUnlessFailed } from '../shared/page/queryState.ts'
import { TitledCard } from '../shared/page/TitledCard.tsx'
import { MonthlyPrice } from './MonthlyPrice.tsx'
import { churnAlertsQuery } from './queries.ts'
import type { ChurnAlert } from './records.ts'

/**
 * Only the level "alto" gets the strongest tone; other levels share the warning tone. The level
 * and score are printed as the server sent them.
 */
const ChurnAlertLine = ({ alert }: { alert: ChurnAlert }) => (
  <PlainListItem
    detail={joinWithDots(alert.planNombre, ...asList(alert.factores))}
    end={<MonthlyPrice cents={alert.precioVigenteCentavos} currency={alert.moneda} />}
  >
    {alert.clienteNombre}
    <Pill tone={alert.nivel === 'alto' ? 'bad' : 'warn'}>
      Riesgo {alert.nivel} ({alert.puntaje})
    </Pill>
  </PlainListItem>
)

export function RetentionTab() {
  const query = useQuery(churnAlertsQuery)
  // After a failed load this is undefined and the title carries no number. An empty array is
  // truthy, so "(0)" does appear when the server answered that there are no alerts. Testing the
  // length instead would mix up these two cases.
  const known = dataUnlessFailed(query)
  return (
    <TitledCard
      title={
        <span className="flex items-center gap-2">
          <ShieldCheckIcon className="size-4 shrink-0 text-accent" />
          {`Alertas determinísticas de retención${known ? ` (${known.length})` : ''}`}
        </span>
      }
      description="Detecta clientes en riesgo a partir de pedidos de baja, SLA vencidos, reclamos reiterados y vencimiento de promociones."
    >
      <ScreenState query={query} empty="No hay clientes con señales activas de riesgo de baja.">
        {(alerts) => (
          <PlainList>
            {alerts.map((alert) => (
              <ChurnAlertLine key={alert.suscripcionId} alert={alert} />
            ))}
          </PlainList>
        )}
      </ScreenState>
    </TitledCard>
  )
}
