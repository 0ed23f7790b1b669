import { type ReactNode, useLayoutEffect, useRef } from 'react'
import type { OutgoingMailDraft, OutgoingMailStatus } from '#core/api/outgoingMailRecords.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import { CopyIcon, EditIcon, PaperAirplaneIcon, TrashIcon } from '#locale/brivokUiIcons.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { trimmedText } from '#messages/cards/parts/cardValues.ts'
import { MailAttachmentsBlock } from '../attachments/MailAttachmentsBlock.tsx'
import type { DraftMode } from '../composer/composition.ts'
import { connectedAddress, mailProviderName } from '../mailboxes.ts'
import { lastChangedAt, mailStateLabelAndTone, subjectOrPlaceholder } from '../mailLabels.ts'
import type { DraftActions } from './useDraftActions.ts'

type Props = {
  draft: OutgoingMailDraft
  /** Whether the text has changed since the user opened the mail. */
  hasNewText?: boolean
  /** Undefined until the user's accounts are loaded. */
  status?: OutgoingMailStatus
  actions: DraftActions
  onCompose: (mode: DraftMode) => void
}

function MailHeading({ draft, actions, onCompose }: Props) {
  const { label, tone } = mailStateLabelAndTone(draft.state)
  const changed = lastChangedAt(draft)
  return (
    <header className="grid gap-2">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <p className="flex items-center gap-2.5">
          <span role="status" className="flex">
            <Pill tone={tone}>{label}</Pill>
          </span>
          {changed !== undefined && <span className="figures text-muted text-note">{formatDateTime(changed)}</span>}
        </p>
        <div className="-mx-2.5 flex flex-wrap *:px-2.5 print:hidden">
          {draft.state === 'sent' && (
            <ActionButton variant="ghost" onClick={() => onCompose('followUp')}>
              <PaperAirplaneIcon />
              Seguimiento
            </ActionButton>
          )}
          <ActionButton
            variant="ghost"
            title="Crear un nuevo correo con este contenido"
            onClick={() => onCompose('duplicate')}
          >
            <CopyIcon />
            Duplicar
          </ActionButton>
          {draft.state === 'draft' && (
            <>
              <ActionButton variant="ghost" disabled={actions.busy} onClick={() => onCompose('edit')}>
                <EditIcon />
                Editar
              </ActionButton>
              <ActionButton variant="ghost" disabled={actions.busy} onClick={() => actions.discard(draft)}>
                <TrashIcon />
                Descartar
              </ActionButton>
            </>
          )}
        </div>
      </div>
      <h2 className="wrap-anywhere text-heading">{subjectOrPlaceholder(draft.subject)}</h2>
    </header>
  )
}

const AddressLine = ({ name, children }: { name: string; children: ReactNode }) => (
  <>
    <dt className="text-muted">{name}</dt>
    <dd className="wrap-anywhere flex flex-wrap gap-1.5">{children}</dd>
  </>
)

const renderAddressChips = (addresses: string[]) =>
  addresses.map((address, index) => (
    <span key={index} className="rounded-compact bg-soft px-2 py-0.75">
      {address}
    </span>
  ))

function SendButtons({ draft, hasNewText, status, actions }: Props) {
  const from = connectedAddress(status, draft.provider)
  const provider = mailProviderName(draft.provider)
  const disabled = actions.busy || !from
  return (
    <div className="grid gap-2.5 border-t pt-4 print:hidden">
      <div className="flex flex-wrap gap-2">
        <Button
          variant="dark"
          disabled={disabled}
          onClick={() => from && actions.confirmDraftAction('send', draft, from, hasNewText)}
        >
          <PaperAirplaneIcon />
          {actions.sending ? 'Procesando…' : 'Revisar y enviar'}
        </Button>
        <Button disabled={disabled} onClick={() => from && actions.confirmDraftAction('save_provider', draft, from)}>
          Guardar en {provider}
        </Button>
      </div>
      {status && !from && (
        <p className="text-muted text-note">
          {`Conectá tu cuenta para enviar o guardar este mensaje en ${provider}. Tu borrador queda conservado en BRIVOK.`}
        </p>
      )}
    </div>
  )
}

export function MailReadingView(props: Props) {
  const { draft, status, actions } = props
  const provider = mailProviderName(draft.provider)
  const article = useRef<HTMLElement>(null)
  // The clicked button is disabled now and may disappear afterwards, so move the focus to the mail.
  useLayoutEffect(() => {
    if (actions.busy) article.current?.focus({ preventScroll: true })
  }, [actions.busy])
  return (
    <article ref={article} tabIndex={-1} className="grid grid-cols-1 gap-4 outline-none">
      <MailHeading {...props} />
      <dl className="grid grid-cols-[auto_minmax(0,1fr)] items-baseline gap-x-4 gap-y-1.5 border-b pb-4 text-compact">
        <AddressLine name="Desde">
          <span className="py-0.75">
            {connectedAddress(status, draft.provider) ?? (status ? `${provider} · Cuenta sin conectar` : provider)}
          </span>
        </AddressLine>
        <AddressLine name="Para">{draft.to.length ? renderAddressChips(draft.to) : 'Sin destinatario'}</AddressLine>
        {draft.cc.length > 0 && <AddressLine name="Copias">{renderAddressChips(draft.cc)}</AddressLine>}
      </dl>
      <p className="wrap-anywhere max-w-[76ch] whitespace-pre-wrap text-reading">{trimmedText(draft.body)}</p>
      <MailAttachmentsBlock attachments={draft.attachments} />
      {draft.error && <Warning role="status">{draft.error}</Warning>}
      <ActionLine error={actions.errorOf(draft.id)} />
      {draft.state === 'draft' && <SendButtons {...props} />}
    </article>
  )
}
