import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { InvoicingSetup, Issuer } from '#core/api/invoicing/setupRecords.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { InvoicingAutomaticMail } from '../mail/InvoicingAutomaticMail.tsx'
import { InvoicingMailAccount } from '../mail/InvoicingMailAccount.tsx'
import { PickList } from '../parts/PickList.tsx'
import { type PageRunner, useCardRunner } from '../parts/useCardRunner.ts'
import { useEditedRecord } from '../parts/useEditedRecord.ts'
import { ArcaConnection } from './access/ArcaConnection.tsx'
import { fetchIssuers } from './access/queries.ts'
import { CaeaPanel } from './CaeaPanel.tsx'
import { IssuerForm } from './IssuerForm.tsx'
import { MODE_LABELS } from './issuerLabels.ts'

const IssuerRow = ({ name, cuit, connected, mode }: Issuer) => (
  <>
    <span className="block font-semibold">{name}</span>
    <span className="block text-muted text-note">
      {joinWithDots(cuit, connected ? 'Acceso configurado' : 'Conexión pendiente')}
    </span>
    <span className="block text-muted text-note">{MODE_LABELS[mode === 'production' ? mode : 'homologation']}</span>
  </>
)

const SAVED = 'Guardamos los datos de la empresa.'
const OLD_LINKS_NOTE =
  'Los enlaces que ya les mandaste a tus clientes no cambian: si muestran otra cuenta para pagarte, revocalos y creá otros.'

/** Returns the bank account to which customers pay the company. */
const formatCollectionAccount = (issuer?: Issuer) => joinWithDots(issuer?.cbu, issuer?.paymentAlias)

type Props = PageRunner & {
  setup: InvoicingSetup
  /** The issuer that is open at first. A newly registered one replaces the open one, after the leave check. */
  initialIssuer: Issuer
  /** Whether the initial issuer was just registered. */
  isNew?: boolean
}

export function IssuerSettings({ setup, initialIssuer, isNew, ...page }: Props) {
  const action = useCardRunner(page)
  const { values: edited, open, ...form } = useEditedRecord(initialIssuer, page.busy, 'emisor')
  const saved = setup.issuers.find(({ id }) => id === edited.id)
  const { canConnect, canEdit, canEmit } = setup

  // After the registration, the next step is the connection. Scroll to it, because it is below the form.
  const connection = useRef<HTMLDivElement>(null)
  const [idToConnect, setIdToConnect] = useState(isNew && initialIssuer.id)
  const showNewIssuer = useEffectEvent(() =>
    open(initialIssuer, () => {
      action.dismiss()
      setIdToConnect(initialIssuer.id)
    }),
  )
  const newId = isNew && initialIssuer.id
  useEffect(() => {
    if (newId) showNewIssuer()
  }, [newId])
  const idInSetup = setup.issuers.find(({ id }) => id === idToConnect)?.id
  useEffect(() => {
    if (!idInSetup) return
    connection.current?.focus({ preventScroll: true })
    connection.current?.scrollIntoView({ block: 'center' })
  }, [idInSetup])

  function change(fields: Partial<Issuer>) {
    form.change(fields)
    action.dismiss()
  }

  function save() {
    const hasNewAccount = formatCollectionAccount(edited) !== formatCollectionAccount(saved)
    return action.run(() => form.save(fetchIssuers, invoicingApi.saveIssuer, (saved) => saved), {
      notice: hasNewAccount ? `${SAVED} ${OLD_LINKS_NOTE}` : SAVED,
      // The top bar and the chat composer show the name of the company, so refetch their data too.
      refresh: ['invoicing', 'me', 'sociedades'],
    })
  }

  return (
    <div className="grid @3xl:grid-cols-[17.5rem_minmax(0,1fr)] grid-cols-1 items-start gap-3.5">
      <TitledCard title="Empresas" className="@3xl:sticky top-4">
        <PickList
          label="Empresas"
          rows={setup.issuers}
          chosenId={edited.id}
          busy={page.busy}
          onChoose={(issuer) => open(issuer, action.dismiss)}
          className="max-h-[70dvh] overflow-y-auto"
        >
          {IssuerRow}
        </PickList>
      </TitledCard>
      <div className="grid grid-cols-1 gap-3.5">
        <IssuerForm
          key={edited.id}
          form={{ values: edited, change }}
          action={action}
          maySave={canConnect && canEdit}
          onSave={save}
        />
        {saved && (
          <div ref={connection} tabIndex={-1} className="grid grid-cols-1 gap-2.5 outline-none">
            {isNew && saved.id === initialIssuer.id && !saved.connected && (
              <ActionLine notice="Registramos la empresa. Ahora conectala con ARCA." />
            )}
            <ArcaConnection
              key={[edited.id, edited.mode, edited.pointOfSale, edited.connectionType, saved.cuit].join()}
              issuer={saved}
              canConnect={canConnect}
              // Keep unsaved changes in the form.
              onEnabled={canEdit ? () => form.applyServerChange({ enabled: true }) : undefined}
              {...page}
            />
          </div>
        )}
        {saved && canConnect && <CaeaPanel issuerId={saved.id} canEmit={canEmit} {...page} />}
        <InvoicingMailAccount setup={setup} />
        {saved && <InvoicingAutomaticMail issuerId={saved.id} setup={setup} />}
      </div>
    </div>
  )
}
