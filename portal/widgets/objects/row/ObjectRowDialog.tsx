import { useId, useRef, useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { isOutcomeUnknown } from '#core/api/errors.ts'
import type { DataObject, ObjectRow } from '#core/api/objectRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { TrashIcon, UndoIcon } from '#locale/brivokUiIcons.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { type Translator, useTexts } from '#locale/translate.ts'
import { changedValues, type InputTexts, initialInputTexts, rowTitle, visibleFields } from '../fieldValues.ts'
import { SentForApprovalNotice } from '../notes.tsx'
import { OBJECT_KEYS } from '../objectKeys.ts'
import { ObjectHistory } from './ObjectHistory.tsx'
import { ObjectRelated } from './ObjectRelated.tsx'
import { RowForm } from './RowForm.tsx'

const TABS = ['datos', 'relacionados', 'historial'] as const

/** Without `row`, the dialog creates a new row. */
type Props = { object: DataObject; row?: ObjectRow; editable: boolean; onClose: () => void; onCreated?: () => void }

const rowSubtitle = ({ origen, actualizado, dada_de_baja }: ObjectRow, t: Translator<typeof objectTexts>) =>
  joinWithDots(
    t(origen === 'importado' ? 'o.imported' : 'o.manual'),
    `${t('o.updated')} ${formatDateTime(actualizado)}`,
    dada_de_baja && t('o.deleted_tag'),
  )

export function ObjectRowDialog({ object, row, editable, onClose, onCreated }: Props) {
  const t = useTexts(objectTexts, commonTexts)
  const form = useId()
  const action = useAction()
  const [tab, setTab] = useState<(typeof TABS)[number]>('datos')
  // The values of saves whose response was lost. The server may have stored them. So if the user changes a field back
  // to its original value, the original value must be sent too.
  const maybeStored = useRef<InputTexts[]>([])
  // Whether the saved changes wait for approval. The user can then only close the dialog, because saving again would
  // create a second row or request.
  const [awaitsApproval, setAwaitsApproval] = useState(false)
  const isRemoved = Boolean(row?.dada_de_baja)
  const canChange = editable && !isRemoved && !awaitsApproval
  // While data is being saved, the dialog cannot be closed. Otherwise the user would not see an error.
  const isSaving = action.busy && !awaitsApproval && !action.error
  const draft = useDraft(initialInputTexts(object, row), {
    name: `fila:${object.clave}:${row?.id ?? ''}`,
    message: t('object.leave'),
    busy: isSaving,
  })
  const { base, values } = draft

  async function saveChanges({ id }: ObjectRow) {
    try {
      return await apiClient.updateObjRow(object.clave, id, changedValues(values, [base, ...maybeStored.current]))
    } catch (error) {
      if (isOutcomeUnknown(error)) maybeStored.current.push(values)
      throw error
    }
  }

  async function save() {
    let staysOpen = false
    const send = async () => {
      const reply = await (row ? saveChanges(row) : apiClient.createObjRow(object.clave, changedValues(values)))
      staysOpen = Boolean(reply.pendiente_creado)
      setAwaitsApproval(staysOpen)
      draft.restart({})
    }
    if (!(await action.run(send, { name: 'save', refresh: OBJECT_KEYS }))) return
    if (!row) onCreated?.()
    if (!staysOpen) onClose()
  }

  async function removeOrRestore({ id }: ObjectRow) {
    const send = isRemoved ? apiClient.restoreObjRow : apiClient.deleteObjRow
    if (await action.run(() => send(object.clave, id), { refresh: OBJECT_KEYS })) onClose()
  }

  const close = () => draft.leave.ask(onClose)
  const title = row ? (rowTitle(object, row) ?? object.nombre) : t('o.new', { nombre: object.nombre })
  return (
    <Dialog
      title={
        <span title={title} className="block truncate">
          {title}
        </span>
      }
      subtitle={row && rowSubtitle(row, t)}
      onClose={close}
      // Align the dialog to the top. If it were centered, the tabs would move whenever the height of their content
      // changes.
      className="max-w-130 sm:top-[7dvh] sm:mt-0 sm:max-h-[86dvh]"
      bodyClassName="space-y-4"
      outcome={
        <>
          {awaitsApproval && <SentForApprovalNotice />}
          {Boolean(row?.pendientes) && <p className="text-compact text-warn">{t('o.has_pending')}</p>}
          <ActionLine error={action.error} />
        </>
      }
      footer={
        <>
          {row && editable && !awaitsApproval && (
            <Button
              variant={isRemoved ? 'outline' : 'danger'}
              disabled={action.busy}
              onClick={() => removeOrRestore(row)}
              className="mr-auto"
            >
              {isRemoved ? <UndoIcon /> : <TrashIcon />}
              <span>{t(isRemoved ? 'o.restore' : 'o.delete')}</span>
            </Button>
          )}
          <Button variant="ghost" disabled={isSaving} onClick={close}>
            {t(canChange ? 'c.cancelar' : 'c.cerrar')}
          </Button>
          {canChange && tab === 'datos' && (
            <Button type="submit" form={form} variant="dark" aria-disabled={action.busy || undefined}>
              {t(action.running === 'save' ? 'object.saving' : 'o.save')}
            </Button>
          )}
        </>
      }
    >
      {row && (
        <div>
          <ViewTabs
            label={t('object.row_views')}
            items={TABS.map((value) => ({ value, label: t(`o.tab_${value}`) }))}
            value={tab}
            onChange={setTab}
            overflow="scroll"
          />
        </div>
      )}
      <div hidden={tab !== 'datos'}>
        <RowForm
          id={form}
          object={object}
          fields={visibleFields(object)}
          texts={values}
          onChange={draft.change}
          onSubmit={save}
          disabled={!canChange}
          autoFocus={!row}
        />
      </div>
      <ErrorBoundary resetKey={tab}>
        {row && tab === 'relacionados' && <ObjectRelated object={object} rowId={row.id} />}
        {row && tab === 'historial' && <ObjectHistory object={object} rowId={row.id} />}
      </ErrorBoundary>
    </Dialog>
  )
}
