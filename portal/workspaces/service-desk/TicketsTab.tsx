import { useQuery } from '@tanstack/react-query'
import { focusAncestorOnRemoval } from '#base/focusAncestorOnRemoval.ts'
import { joinWithDots } from '#base/text.ts'
import { useCan } from '#core/access.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { WriteButton } from '../shared/forms/WriteButton.tsx'
import { CellWithActions, createActionColumn, RecordTable, TwoLineCell } from '../shared/page/RecordTable.tsx'
import { TitledCard } from '../shared/page/TitledCard.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import { TICKET_PRIORITY_LABELS, TICKET_STATE_LABELS } from './labels.ts'
import { ticketsQuery } from './queries.ts'
import { isOpenTicket, type ServiceTicket } from './records.ts'
import { serviciosCrmApi } from './serviciosCrmApi.ts'
import { TicketForm } from './TicketForm.tsx'

const renderCustomer = ({ clienteNombre, canal, tipo }: ServiceTicket) => (
  <TwoLineCell secondLine={joinWithDots(canal, tipo)}>
    <span className="font-semibold">{clienteNombre}</span>
  </TwoLineCell>
)

const renderUrgency = ({ prioridad, slaVencido }: ServiceTicket) => (
  <div className="flex gap-1.5">
    <Pill tone={prioridad === 'critica' ? 'bad' : prioridad === 'alta' ? 'warn' : 'neutral'}>
      {TICKET_PRIORITY_LABELS[prioridad] ?? prioridad}
    </Pill>
    {slaVencido && <Pill tone="bad">SLA vencido</Pill>}
  </div>
)

const renderState = (ticket: ServiceTicket) => (
  <Pill tone={isOpenTicket(ticket) ? 'accent' : 'ok'}>{TICKET_STATE_LABELS[ticket.estado] ?? ticket.estado}</Pill>
)

const renderSummary = (ticket: ServiceTicket) => (
  <div className="grid gap-1">
    <div>{renderCustomer(ticket)}</div>
    <p>
      #{ticket.numero} · {ticket.asunto}
    </p>
    {renderUrgency(ticket)}
  </div>
)

function TicketTable({ tickets, writes }: { tickets: ServiceTicket[]; writes: Writes }) {
  const editable = useCan()('editar_datos')
  const resolveTicket = ({ id }: ServiceTicket) =>
    writes.run(
      id,
      () => serviciosCrmApi.actualizarTicket(id, 'resuelto'),
      ({ numero }) => `Ticket #${numero} marcado como resuelto.`,
    )
  const renderResolveButton = (ticket: ServiceTicket) =>
    isOpenTicket(ticket) && (
      <WriteButton
        compact
        writes={writes}
        name={ticket.id}
        aria-label={`Resolver #${ticket.numero}`}
        className="print:hidden"
        onClick={() => resolveTicket(ticket)}
      >
        Resolver
      </WriteButton>
    )

  return (
    <RecordTable
      label="Tickets"
      rows={tickets}
      narrowUnder={1200}
      columns={[
        { key: 'number', header: '#', tabular: true, render: ({ numero }) => `#${numero}` },
        { key: 'customer', header: 'Cliente', render: renderCustomer },
        { key: 'subject', header: 'Asunto', render: ({ asunto }) => asunto },
        { key: 'urgency', header: 'Prioridad / SLA', render: renderUrgency },
        { key: 'state', header: 'Estado', render: renderState },
        ...createActionColumn(editable, renderResolveButton),
      ]}
      narrowColumns={[
        { key: 'customer', header: 'Cliente', render: renderSummary },
        {
          key: 'state',
          header: 'Estado',
          align: 'right',
          render: (row) => (
            <CellWithActions actions={editable && renderResolveButton(row)}>{renderState(row)}</CellWithActions>
          ),
        },
      ]}
    />
  )
}

export function TicketsTab({ writes }: { writes: Writes }) {
  const can = useCan()
  return (
    <>
      {can('editar_datos') && <TicketForm writes={writes} />}
      <TitledCard title="Tickets">
        {/* Resolving a ticket removes its button, so focus must move to an element nearby. */}
        <div ref={focusAncestorOnRemoval}>
          <ScreenState query={useQuery(ticketsQuery)} empty="No hay tickets registrados.">
            {(tickets) => <TicketTable tickets={tickets} writes={writes} />}
          </ScreenState>
        </div>
      </TitledCard>
    </>
  )
}
