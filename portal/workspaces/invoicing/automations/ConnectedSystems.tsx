import { useRef, useState } from 'react'
import { focusAncestorOnRemoval } from '#base/focusAncestorOnRemoval.ts'
import { createRowFetcher, mergeWithNewest } from '#core/api/concurrentChanges.ts'
import type { ApiConnection, ApiConnectionAccess, ConnectionTerms } from '#core/api/invoicing/connectionRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import type { RunOptions } from '#kit/actions/useAction.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import type { ConfirmLeaving } from '#kit/fields/useLeaveCheck.ts'
import { ActionOutcome } from '../parts/ActionOutcome.tsx'
import { useInvoicingAction } from '../parts/useInvoicingAction.ts'
import { ConnectionForm, defaultTermsForIssuer } from './ConnectionForm.tsx'
import { ConnectionList } from './ConnectionList.tsx'
import { Introduction } from './Introduction.tsx'
import { ReceivedDocuments } from './ReceivedDocuments.tsx'
import { SigningKeyCard } from './SigningKeyCard.tsx'

const keyRenewalDialog = (name: string) => ({
  title: 'Renovar acceso',
  message: `${name}\n\nLa clave anterior dejará de funcionar. Actualizala en tu sistema para seguir recibiendo documentos.`,
  confirm: 'Renovar clave',
})

const saveConfirmationDialog = ({ active, autoEmit }: ConnectionTerms) =>
  active
    ? {
        title: 'Confirmar automatización',
        message: autoEmit
          ? 'Las ventas completas de este sistema se emitirán automáticamente con ARCA. Los envíos seguirán la configuración de correo y los destinatarios que autorizaste.'
          : 'Recibiremos las ventas de tu sistema y prepararemos borradores para que los revises.',
        confirm: 'Guardar y autorizar',
      }
    : {
        title: 'Guardar conexión',
        message: 'Este sistema queda pausado: no recibiremos sus ventas hasta que lo actives de nuevo.',
        confirm: 'Guardar',
      }

const LOST_KEY_ADVICE =
  'Quizás el sistema ya quedó conectado, pero su clave no se puede volver a ver. Si está en la lista, no lo conectes de nuevo: renová su acceso.'

const adviceForUncertainRenewal = (name: string) =>
  `Quizás la clave anterior de «${name}» ya no funciona. Renová el acceso otra vez para tener una nueva.`

export function ConnectedSystems({ setup }: { setup: InvoicingSetup }) {
  const action = useInvoicingAction()
  const [form, setForm] = useState<{ terms: ConnectionTerms; formKey: string }>()
  const [selectedId, setSelectedId] = useState<string>()
  const leaveFormRef = useRef<ConfirmLeaving>(null)
  const [access, setAccess] = useState<ApiConnectionAccess>()
  const canManage = setup.canConnect && setup.canSchedule && setup.canEdit
  const disabled = action.busy || !canManage
  const [firstIssuer] = setup.issuers

  const run = (name: string, task: () => Promise<unknown>, options?: RunOptions<unknown>) =>
    action.run(task, { name, fallback: 'No pudimos guardar los cambios.', ...options })

  function openForm(terms: ConnectionTerms) {
    const open = () => {
      setForm({ terms, formKey: crypto.randomUUID() })
      setAccess(undefined)
      action.dismiss()
    }
    if (leaveFormRef.current) void leaveFormRef.current(open)
    else open()
  }

  const save = (edited: ConnectionTerms) => (typed: Partial<ConnectionTerms>) => {
    const send = async () => {
      // Merge with the stored record. Otherwise saving a new name could reactivate a system that a colleague has just
      // paused.
      const newest = await mergeWithNewest(
        edited,
        { ...edited, ...typed },
        createRowFetcher(edited.id, invoicingApi.apiConnections),
      )
      const { id, name, issuerId, voucherType, active, autoEmit } = newest
      const terms = { id, name, issuerId, voucherType, active: Boolean(active), autoEmit: Boolean(autoEmit) }
      if (!(await confirmDialog(saveConfirmationDialog(terms)))) return
      const { connection, key } = await invoicingApi.saveApiConnection({ ...terms, confirmed: true })
      setSelectedId(connection.id)
      if (key) setAccess({ key, url: connection.url })
      setForm(undefined)
    }
    return run(`save ${edited.id}`, send, { advice: edited.id ? undefined : LOST_KEY_ADVICE })
  }

  async function renew({ id, name }: ApiConnection) {
    if (!(await confirmDialog(keyRenewalDialog(name)))) return
    await run(`renew ${id}`, async () => setAccess(await invoicingApi.rotateApi(id)), {
      advice: adviceForUncertainRenewal(name),
      safeToRepeat: true,
    })
  }

  const connect =
    firstIssuer && (() => openForm({ name: '', ...defaultTermsForIssuer(firstIssuer), active: true, autoEmit: false }))
  const retry = (reference: string) =>
    selectedId && run(`retry ${reference}`, () => invoicingApi.retryApi(selectedId, reference))

  return (
    <div ref={focusAncestorOnRemoval} className="grid grid-cols-1 gap-3.5 outline-none">
      <Introduction onConnect={disabled ? undefined : connect} isMainAction={!form && !access} />
      <ActionOutcome {...action} />
      {access && <SigningKeyCard access={access} onKeyStored={() => setAccess(undefined)} />}
      {form && (
        <ConnectionForm
          key={form.formKey}
          initial={form.terms}
          setup={setup}
          disabled={disabled}
          leaveFormRef={leaveFormRef}
          onSave={save(form.terms)}
          onCancel={() => setForm(undefined)}
        />
      )}
      <div
        className={classNames(
          'grid @3xl:grid-cols-[minmax(0,2fr)_minmax(0,3fr)] grid-cols-1 gap-3.5',
          selectedId && 'items-start',
        )}
      >
        <ConnectionList
          selectedId={selectedId}
          disabled={disabled}
          onSelect={setSelectedId}
          onConfigure={openForm}
          onRenew={renew}
        />
        <ReceivedDocuments connectionId={selectedId} busy={action.busy} onRetry={canManage ? retry : undefined} />
      </div>
    </div>
  )
}
