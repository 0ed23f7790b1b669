import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import { assertUnchanged } from '#core/api/concurrentChanges.ts'
import type { DestinationChange, DestinationTest, DocumentDestination } from '#core/api/documentRecords.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { EditIcon, PaperAirplaneIcon, TrashIcon } from '#locale/brivokUiIcons.ts'
import { documentTexts } from '#locale/texts/documents.ts'
import { useTexts } from '#locale/translate.ts'
import { LastDeliveryResult } from '../../parts/LastDeliveryResult.tsx'
import { RowButton } from '../../parts/RowButton.tsx'
import { DESTINATION_QUERY_KEYS } from '../documentsQuery.ts'
import { DestinationForm } from './DestinationForm.tsx'
import { DestinationHeading } from './DestinationHeading.tsx'

type Props = { destination: DocumentDestination }

/**
 * Throws if a colleague has changed where the destination sends the documents, because the user has not seen that
 * change.
 */
async function assertAddressUnchanged({ id, config }: DocumentDestination) {
  const { destinos } = await apiClient.documents()
  assertUnchanged(destinos.find((destination) => destination.id === id)?.config, config)
}

/** The buttons of a destination, with the last test result. They remount after an edit, which discards that result. */
function DestinationActions({ destination, onEdit }: Props & { onEdit: () => void }) {
  const t = useTexts(documentTexts)
  const action = useAction()
  const [testResult, setTestResult] = useState<DestinationTest>()
  const { id, nombre, envio_real, mapeo, ultimo_test } = destination
  const lastTest = testResult ?? ultimo_test
  const busyProps = { 'aria-disabled': action.busy }

  const test = () =>
    action.run(() => apiClient.testDestination(id).then(setTestResult), { name: 'test', refresh: ['documents'] })

  async function update(change: DestinationChange, dialog?: Parameters<typeof confirmDialog>[0]) {
    if (action.busy || (dialog && !(await confirmDialog(dialog)))) return
    async function send() {
      if ('envio_real' in change && change.envio_real) await assertAddressUnchanged(destination)
      await apiClient.updateDestination(id, change)
    }
    await action.run(send, { refresh: DESTINATION_QUERY_KEYS })
  }
  const enable = () =>
    update(
      { envio_real: true },
      { message: `${t('doc.enable_confirm')} ${nombre}. ${t('doc.enable_q')}`, confirm: t('doc.enable') },
    )
  const remove = () =>
    update({ borrar: true }, { message: `${t('doc.delete_q')} ${nombre}?`, confirm: t('doc.delete'), danger: true })

  return (
    <>
      <LastDeliveryResult ok={lastTest?.ok}>{lastTest?.detalle}</LastDeliveryResult>
      <div className="flex flex-wrap gap-2">
        <RowButton {...busyProps} onClick={test}>
          {t(action.running === 'test' ? 'doc.testing' : 'doc.test')}
        </RowButton>
        <RowButton {...busyProps} onClick={() => action.busy || onEdit()}>
          <EditIcon />
          {t('doc.edit')}
        </RowButton>
        {envio_real ? (
          <RowButton {...busyProps} onClick={() => update({ envio_real: false })}>
            {t('doc.back_sim')}
          </RowButton>
        ) : (
          <RowButton {...busyProps} variant="dark" onClick={enable}>
            <PaperAirplaneIcon />
            {t('doc.enable')}
          </RowButton>
        )}
        {mapeo && (
          <RowButton {...busyProps} onClick={() => update({ quitar_mapeo: true })}>
            {t('doc.use_default')}
          </RowButton>
        )}
        <RowButton {...busyProps} danger onClick={remove}>
          <TrashIcon />
          {t('doc.delete')}
        </RowButton>
      </div>
      <ActionLine error={action.error} scrollIntoView />
    </>
  )
}

type RowProps = Props & {
  /** Whether a colleague deleted the destination while its form was open. */
  deleted: boolean
  /** The names of the listed destinations. */
  takenNames: string[]
  /** Called when the destination's form opens or closes. */
  onFormToggle: (open: boolean) => void
}

/**
 * A destination as administrators see it. The heading stays above its form, since it shows whether sending is real.
 */
export function DestinationRow({ destination, deleted, takenNames, onFormToggle }: RowProps) {
  const [editing, setEditing] = useState(false)
  function setFormOpen(open: boolean) {
    setEditing(open)
    onFormToggle(open)
  }
  return (
    <li className="flex flex-col gap-2.5 py-4 first:pt-0 last:pb-0">
      {!deleted && <DestinationHeading destination={destination} />}
      {editing ? (
        <DestinationForm
          destination={destination}
          deleted={deleted}
          takenNames={deleted ? takenNames : undefined}
          onDone={() => setFormOpen(false)}
        />
      ) : (
        <DestinationActions destination={destination} onEdit={() => setFormOpen(true)} />
      )}
    </li>
  )
}
