/*
 * Shows four tiles with the totals of tickets, plans, subscriptions and churn alerts, counted from
 * the lists that the page passes in. A missing list is unknown, so its tile gets no count instead
 * of 0.
 */
import { StatTile } from '#kit/page/StatTile.tsx'
import { AlertsIcon, ClockIcon, ConfirmIcon, Squares2X2Icon } from '#locale/brivokUiIcons.ts'
import { formatQuantity } from '../shared/figures.ts'
import {
  type ChurnAlert,
  isOverdueTicket,
  type ServicePlan,
  type ServiceSubscription,
  type ServiceTicket,
} from './records.ts'

type Props = {
  /**
   * The caller must already have removed the closed tickets, because the length is shown as the
   * number of open ones.
   */
  openTickets?: ServiceTicket[]
  plans?: ServicePlan[]
  /**
   * Holds subscriptions in any state; the tile counts only those in "activa", so it can show less
   * than the tab does.
   */
  subscriptions?: ServiceSubscription[]
  /**
   * A missing list gives a neutral tile, an empty one green and a filled one amber, so a failed
   * load does not look like good news.
   */
  alerts?: ChurnAlert[]
}

export function ServiceDeskTiles({ openTickets, plans, subscriptions, alerts }: Props) {
  // Both undefined and 0 leave the tile blue; one overdue ticket is enough to turn it red.
  const overdue = openTickets?.filter(isOverdueTicket).length
  return (
    <>
      <StatTile
        label="Tickets abiertos"
        value={formatQuantity(openTickets?.length)}
        detail={openTickets && `${formatQuantity(overdue)} con SLA vencido`}
        tone={overdue ? 'red' : 'blue'}
        icon={ClockIcon}
      />
      <StatTile
        label="Planes y bundles"
        value={formatQuantity(plans?.length)}
        detail="Catálogo activo"
        tone="violet"
        icon={Squares2X2Icon}
      />
      <StatTile
        label="Suscripciones activas"
        value={formatQuantity(subscriptions?.filter(({ estado }) => estado === 'activa').length)}
        detail="Abonos vigentes"
        tone="green"
        icon={ConfirmIcon}
      />
      <StatTile
        label="Riesgo de baja (Churn)"
        value={formatQuantity(alerts?.length)}
        detail={alerts && `${formatQuantity(alerts.filter(({ nivel }) => nivel === 'alto').length)} riesgo alto`}
        tone={!alerts ? 'neutral' : alerts.length > 0 ? 'amber' : 'green'}
        icon={AlertsIcon}
      />
    </>
  )
}
