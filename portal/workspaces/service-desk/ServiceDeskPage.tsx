/*
 * Assembles the service desk from summary tiles and four tabs. The page runs all four queries
 * itself, so that the tiles and the counts on the tabs are filled whichever tab is open. Tabs that
 * use the same query objects read the same cache. A single writes object serves the page and the
 * three tabs that can change data.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useCan } from '#core/access.ts'
import { Squares2X2Icon } from '#locale/brivokUiIcons.ts'
import { OperationalPage } from '../shared/page/OperationalPage.tsx'
import { dataUnlessFailed } from '../shared/page/queryState.ts'
import { useIsRefetching } from '../shared/page/useIsRefetching.ts'
import { useWrites } from '../shared/page/useWrites.ts'
import { PlansTab } from './PlansTab.tsx'
import { churnAlertsQuery, plansQuery, SERVICE_DESK_KEYS, subscriptionsQuery, ticketsQuery } from './queries.ts'
import { RetentionTab } from './RetentionTab.tsx'
import { isOpenTicket } from './records.ts'
import { ServiceDeskTiles } from './ServiceDeskTiles.tsx'
import { SubscriptionsTab } from './SubscriptionsTab.tsx'
import { TicketsTab } from './TicketsTab.tsx'

export function ServiceDeskPage() {
  // Without this permission the four queries stay disabled, so nothing is requested, and the page
  // receives the text that explains the missing access.
  const enabled = useCan()('ver_facturacion')
  const [tab, setTab] = useState<'tickets' | 'planes' | 'suscripciones' | 'churn'>('tickets')
  // Held here and not in a tab, so that a running write stays known when the user changes tabs.
  // The same keys go to the hook below, which reports whether these queries are being fetched
  // again.
  const writes = useWrites(SERVICE_DESK_KEYS)
  const refreshing = useIsRefetching(SERVICE_DESK_KEYS)

  const tickets = useQuery({ ...ticketsQuery, enabled })
  const plans = useQuery({ ...plansQuery, enabled })
  const subscriptions = useQuery({ ...subscriptionsQuery, enabled })
  const alerts = useQuery({ ...churnAlertsQuery, enabled })
  // In these lists undefined means unknown, which is not the same as empty. A failed query, or one
  // without data so far, leaves its entry undefined, so the tiles and tab counts do not claim 0.
  // Tickets are reduced to the open ones here, so the tab and its tile count the same tickets.
  const lists = {
    openTickets: dataUnlessFailed(tickets)?.filter(isOpenTicket),
    plans: dataUnlessFailed(plans),
    subscriptions: dataUnlessFailed(subscriptions),
    alerts: dataUnlessFailed(alerts),
  }

  return (
    <OperationalPage
      icon={Squares2X2Icon}
      breadcrumb="Planes, soporte y retención"
      title="Catálogo de planes, mesa de ayuda con SLA y retención"
      subtitle="Armá combos multi-servicio con promociones y prorrateo exacto, seguí reclamos por SLA y detectá riesgo de baja antes de perder clientes."
      noAccessText={!enabled && 'Pedile a un administrador acceso a facturación y servicios.'}
      figures={[tickets, plans, subscriptions, alerts]}
      refreshing={refreshing}
      writes={writes}
      tiles={<ServiceDeskTiles {...lists} />}
      tabs={{
        label: 'Secciones de servicios',
        idBase: 'srv-crm',
        value: tab,
        onChange: setTab,
        items: [
          {
            value: 'tickets',
            label: 'Tickets y SLA',
            count: lists.openTickets?.length,
            content: <TicketsTab writes={writes} />,
          },
          {
            value: 'planes',
            label: 'Planes y Bundles',
            count: lists.plans?.length,
            content: <PlansTab writes={writes} />,
          },
          {
            value: 'suscripciones',
            label: 'Suscripciones',
            count: lists.subscriptions?.length,
            content: <SubscriptionsTab writes={writes} />,
          },
          { value: 'churn', label: 'Retención (Churn)', count: lists.alerts?.length, content: <RetentionTab /> },
        ],
      }}
    />
  )
}
