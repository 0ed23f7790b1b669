import { useQuery } from '@tanstack/react-query'
import { type FormEvent, useState } from 'react'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { TransactionalMailSettings } from '#core/api/invoicing/mailRecords.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { NumberInput } from '#kit/fields/NumberInput.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { SecretInput } from '#kit/fields/SecretInput.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ChevronDownIcon } from '#locale/brivokUiIcons.ts'
import { FetchError } from '../parts/FetchError.tsx'
import { Hint } from '../parts/Hint.tsx'
import { useInvoicingAction } from '../parts/useInvoicingAction.ts'
import { MailCard } from './MailCard.tsx'

const PROVIDERS = { smtp: 'Servidor SMTP propio', resend: 'Resend (API)' }

/** The server does not return these values, so every save must contain all of them. */
const BLANK_CREDENTIALS = {
  host: '',
  port: 587 as number | null | undefined,
  user: '',
  pass: '',
  secure: false,
  apiKey: '',
}

const toSenderValues = (settings: TransactionalMailSettings) => {
  const { provider, fromEmail, fromName, active } = settings.configured ? settings : ({} as typeof settings)
  return { provider: provider || 'smtp', fromEmail: fromEmail ?? '', fromName: fromName ?? '', active: active ?? true }
}

function TransactionalMailForm({ settings }: { settings: TransactionalMailSettings }) {
  const { configured } = settings
  const stored = configured ? settings : undefined
  const action = useInvoicingAction()
  const [open, setOpen] = useState(false)
  const access = useDraft(BLANK_CREDENTIALS, { warnOnLeave: open })
  const sender = useDraft(toSenderValues(settings), { warnOnLeave: open, name: 'correo-transaccional' })
  const usesResend = sender.values.provider === 'resend'

  function save(event: FormEvent) {
    event.preventDefault()
    const { apiKey, port, ...smtp } = access.values
    const credentials = usesResend ? { resend: { apiKey } } : { smtp: { ...smtp, port: Number(port) } }
    void action.run(async () => {
      const newest = await sender.mergeWithNewest(async () => toSenderValues(await invoicingApi.transactionalMail()))
      // Save the provider to which the typed credentials belong, even if a colleague has chosen another provider since.
      await invoicingApi.saveTransactionalMail({ ...newest, provider: sender.values.provider, ...credentials })
      access.restart({ pass: '', apiKey: '' })
      sender.restart({})
      setOpen(false)
    })
  }

  return (
    <>
      <p>
        {stored?.active
          ? `Activo vía ${stored.provider === 'resend' ? 'Resend' : 'SMTP'} desde ${stored.fromEmail}.`
          : 'Configurá un servidor SMTP propio o Resend para enviar grandes volúmenes de facturas con tu dominio, sin depender de Gmail.'}
      </p>
      <ActionButton aria-expanded={open} onClick={() => setOpen(!open)} className="group justify-self-start">
        {configured ? 'Editar configuración' : 'Configurar SMTP o Resend'}
        <ChevronDownIcon className="transition-transform group-aria-expanded:rotate-180" />
      </ActionButton>
      {open && (
        <form onSubmit={save} className="grid @lg:grid-cols-2 @3xl:grid-cols-3 grid-cols-1 gap-3">
          <Field label="Proveedor">
            <Select {...sender.choice('provider')}>{renderOptions(PROVIDERS)}</Select>
          </Field>
          <Field label="Correo remitente" required>
            <TextInput type="email" placeholder="facturas@tuempresa.example" {...sender.field('fromEmail')} />
          </Field>
          <Field label="Nombre remitente">
            <TextInput placeholder="Facturación" {...sender.field('fromName')} />
          </Field>
          {usesResend ? (
            <Field label="Clave de Resend" required>
              <SecretInput placeholder="re_…" {...access.field('apiKey')} />
            </Field>
          ) : (
            <>
              <Field label="Servidor SMTP (host)" required>
                <TextInput placeholder="smtp.tuempresa.example" {...access.field('host')} />
              </Field>
              <Field label="Puerto" required>
                <NumberInput min={1} max={65_535} {...access.field('port')} />
              </Field>
              <Field label="Usuario" required>
                <TextInput {...access.field('user')} />
              </Field>
              <Field label="Contraseña" required>
                <SecretInput {...access.field('pass')} />
              </Field>
              <Checkbox
                label="Usar TLS directo (puerto 465)"
                checked={access.values.secure}
                onChange={(secure) => access.change({ secure })}
                className="col-span-full"
              />
            </>
          )}
          <Checkbox
            label="Usar este canal para enviar facturas"
            checked={sender.values.active}
            onChange={(active) => sender.change({ active })}
            className="col-span-full"
          />
          <Button type="submit" variant="dark" disabled={action.busy} className="col-span-full justify-self-start">
            Guardar correo transaccional
          </Button>
        </form>
      )}
      <ActionLine {...action} />
    </>
  )
}

export function TransactionalMailCard() {
  const settings = useQuery({ queryKey: ['invoicing', 'mail-transactional'], queryFn: invoicingApi.transactionalMail })
  return (
    <MailCard title="Correo transaccional dedicado (alto volumen o sin Gmail)">
      {settings.isPending && <Hint role="status">Cargando configuración…</Hint>}
      {settings.data && <TransactionalMailForm settings={settings.data} />}
      <FetchError query={settings} />
    </MailCard>
  )
}
