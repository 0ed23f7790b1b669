import { useQuery } from '@tanstack/react-query'
import { memo, useId, useRef } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { MailContact } from '#core/api/outgoingMailRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { MailForm } from '#messages/mailForm.ts'
import { contactsQuery } from '../queries.ts'
import { addSuggestedRecipient, suggestRecipients } from './recipients.ts'

/** In a wide pane, the label is shown to the left of its field. */
export const HEADER_FIELD_CLASS = '@md/mail:grid grid-cols-[3.5rem_minmax(0,1fr)] @md/mail:gap-x-3'
export const HEADER_LABEL_CLASS = '@md/mail:self-center'

const ContactList = memo(function ContactList({ id, contacts }: { id: string; contacts?: MailContact[] }) {
  return (
    <datalist id={id}>
      {contacts && renderOptions(contacts.map(({ email, name }) => [email, joinWithDots(name, email)]))}
    </datalist>
  )
})

export function RecipientFields({ form, onChange }: { form: MailForm; onChange: (fields: Partial<MailForm>) => void }) {
  const { data: contacts } = useQuery(contactsQuery)
  const listId = useId()
  const toInput = useRef<HTMLInputElement>(null)
  const suggested = suggestRecipients(form.to, contacts ?? [])
  const addressInputProps = {
    ...({ list: listId, inputMode: 'email', spellCheck: false, autoCapitalize: 'none' } as const),
    // Hide the browser's own arrow for the list of contacts. Typing opens the list too.
    className: '[&::-webkit-calendar-picker-indicator]:hidden!',
  }

  function addRecipient(email: string) {
    onChange({ to: addSuggestedRecipient(form.to, email, contacts ?? []) })
    toInput.current?.focus()
  }

  return (
    <>
      <Field label="Para" className={HEADER_FIELD_CLASS} labelClassName={HEADER_LABEL_CLASS}>
        <TextInput
          {...addressInputProps}
          ref={toInput}
          name="to"
          required
          placeholder="nombre@empresa.com"
          value={form.to}
          onChange={(to) => onChange({ to })}
        />
      </Field>
      {suggested.length > 0 && (
        <div className="flex flex-wrap items-center gap-1.5 @md/mail:pl-17">
          <span className="text-caption text-muted">Sugeridos:</span>
          {suggested.map(({ email, name }) => (
            <ActionButton
              key={email}
              type="button"
              size="sm"
              title={name ? `${name} (${email})` : email}
              onClick={() => addRecipient(email)}
              className="max-w-full rounded-full"
            >
              <span className="truncate">{name || email}</span>
            </ActionButton>
          ))}
        </div>
      )}
      <Field label="Copias" className={HEADER_FIELD_CLASS} labelClassName={HEADER_LABEL_CLASS}>
        <TextInput {...addressInputProps} placeholder="Opcional" value={form.cc} onChange={(cc) => onChange({ cc })} />
      </Field>
      <ContactList id={listId} contacts={contacts} />
    </>
  )
}
