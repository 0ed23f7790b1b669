import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { joinWithDots } from '#base/text.ts'
import { useFileDrop } from '#base/useFileDrop.ts'
import type { DataObject, ObjectImportReply } from '#core/api/objectRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { useFileChooser } from '#kit/fields/useFileChooser.tsx'
import { CheckCircleIcon, UploadIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { useTexts } from '#locale/translate.ts'
import { IMPORT_FILE_TYPES } from '../../importFiles/readImportFile.ts'
import { ColumnMappingForm, DryRunSummary, RowErrors } from './dryRun.tsx'
import { useObjectImport } from './useObjectImport.ts'

function FileDropArea({ onFile }: { onFile: (file: File) => void }) {
  const t = useTexts(objectTexts)
  const { chooser, choose } = useFileChooser(IMPORT_FILE_TYPES, onFile)
  const { dragging, dropTarget } = useFileDrop(({ files: [file] }) => file && onFile(file))
  return (
    <>
      <button
        type="button"
        onClick={choose}
        {...dropTarget}
        className={classNames(
          'grid w-full justify-items-center gap-1 rounded-card border border-dashed px-6 py-12 transition-colors hover:bg-soft',
          dragging && 'border-accent bg-accent-soft',
        )}
      >
        <UploadIcon className="mb-1 size-6 text-muted" />
        <span className="font-semibold">{t('o.choose_file')}</span>
        <span className="text-compact text-muted">{t('o.file_hint')}</span>
      </button>
      {chooser}
    </>
  )
}

function ImportResult({ reply }: { reply: ObjectImportReply }) {
  const t = useTexts(objectTexts)
  const { creadas, total_errores: faulty } = reply
  return (
    <>
      <p role="status" className="grid justify-items-center gap-2 py-10 text-center font-semibold text-ok">
        <CheckCircleIcon className="size-7" />
        <span ref={announceToScreenReaders}>
          {joinWithDots(
            t('o.done', { n: formatNumber(creadas ?? 0) }),
            faulty && t('o.errors', { n: formatNumber(faulty) }),
          )}
        </span>
      </p>
      <RowErrors reply={reply} />
    </>
  )
}

export function ObjectImport({ object, onClose }: { object: DataObject; onClose: () => void }) {
  const t = useTexts(objectTexts, commonTexts)
  const { table, mapping, reply, runningStep, error, readFile, assignField, importRows, retryDryRun } = useObjectImport(
    object.clave,
  )
  const done = reply && !reply.simulacion
  const importing = runningStep === 'importing'
  return (
    <Dialog
      title={t('o.import_title', { nombre: object.nombre_plural })}
      subtitle={t('o.import_sub')}
      onClose={() => importing || onClose()}
      // Align the dialog to the top. If it were centered, a longer list of errors would move the selects while the user
      // is clicking them.
      className="w-[min(760px,94vw)] sm:top-[7dvh] sm:mt-0 sm:max-h-[86dvh]"
      bodyClassName="space-y-4"
      outcome={<ActionLine error={error} />}
      footer={
        <>
          <Button variant="ghost" disabled={importing} onClick={() => onClose()}>
            {t(done ? 'c.cerrar' : 'c.cancelar')}
          </Button>
          {table && error && !reply && <Button onClick={retryDryRun}>{t('c.volver_intentar')}</Button>}
          {reply && !done && (
            <Button variant="dark" disabled={Boolean(runningStep) || !reply.validas} onClick={() => importRows()}>
              {importing ? t('object.importing') : t('o.import_n', { n: formatNumber(reply.validas ?? 0) })}
            </Button>
          )}
        </>
      }
    >
      {!table && <FileDropArea onFile={readFile} />}
      {table && !done && (
        <ColumnMappingForm object={object} table={table} mapping={mapping} onAssign={assignField} busy={importing} />
      )}
      {table && reply && !done && (
        <>
          <DryRunSummary reply={reply} rows={table.filas.length} stale={runningStep === 'checking'} />
          <p className="text-compact text-muted">
            {table.sheet && <span>{`${t('object.sheet', { name: table.sheet })} `}</span>}
            {Boolean(reply.validas) && <span>{t('object.import_adds')}</span>}
          </p>
        </>
      )}
      <ActionLine busy={runningStep === 'checking' && !reply} busyLabel={t('object.checking')} />
      {done && <ImportResult reply={reply} />}
    </Dialog>
  )
}
