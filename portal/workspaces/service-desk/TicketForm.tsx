/*
 * Form that opens a support ticket. The draft already has the shape of NewTicket and is sent
 * without conversion; the server answers with the ticket number and the SLA hours for the message.
 * After a success only the customer and the subject start again, which makes it quick to enter
 * several similar tickets.
 */
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { FormCard } from '../shared/forms/FormCard.tsx'
import { LabelSelect } from '../shared/forms/LabelSelect.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import { TICKET_CHANNELS, TICKET_KINDS, TICKET_PRIORITY_OPTIONS } from './labels.ts'
import type { NewTicket } from './records.ts'
import { serviciosCrmApi } from './serviciosCrmApi.ts'

/**
 * The selects start with a valid choice, so only the customer and the subject are marked as
 * required.
 */
const BLANK: NewTicket = { clienteNombre: '', canal: 'whatsapp', tipo: 'soporte', prioridad: 'media', asunto: '' }

export function TicketForm({ writes }: { writes: Writes }) {
  // The draft has to know when its own write is running, so the key must equal the one passed to
  // writes.run. If "Ana" is sent and the user types "Beto" before the answer arrives, "Beto" stays
  // in the field.
  const draft = useDraft(BLANK, { name: 'ticket-servicio', busy: writes.running === 'ticket', keptAcrossViews: true })

  async function save() {
    // The form calculates no SLA. The hours in this message come from the response, while those in
    // the description below are fixed text that has to be kept in step by hand.
    const opened = await writes.run(
      'ticket',
      () => serviciosCrmApi.crearTicket(draft.values),
      ({ numero, slaHoras }) => `Ticket #${numero} abierto con SLA de ${slaHoras} h.`,
    )
    // Keep the three selects for the next ticket.
    if (opened) draft.restart({ clienteNombre: '', asunto: '' })
  }

  return (
    <FormCard
      title="Nuevo ticket o reclamo"
      description="El SLA se calcula automáticamente según la prioridad (Crítica 4 h, Alta 12 h, Media 24 h, Baja 72 h)."
      writes={writes}
      name="ticket"
      submitLabel={
        <>
          <PlusIcon />
          Abrir ticket
        </>
      }
      busyLabel="Abriendo…"
      onSubmit={save}
    >
      <Field label="Cliente" required>
        <TextInput {...draft.field('clienteNombre')} />
      </Field>
      <Field label="Canal">
        <LabelSelect {...draft.choice('canal')} labels={TICKET_CHANNELS} />
      </Field>
      <Field label="Tipo">
        <LabelSelect {...draft.choice('tipo')} labels={TICKET_KINDS} />
      </Field>
      <Field label="Prioridad">
        <LabelSelect {...draft.choice('prioridad')} labels={TICKET_PRIORITY_OPTIONS} />
      </Field>
      <Field label="Asunto" required className="col-span-full">
        <TextInput {...draft.field('asunto')} />
      </Field>
    </FormCard>
  )
}
