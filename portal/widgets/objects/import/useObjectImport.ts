import { useQueryClient } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { ignoreDoubleClick } from '#base/clicks.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { errorMessage, isOutcomeUnknown } from '#core/api/errors.ts'
import type { ColumnMapping, ImportTable, ObjectImportReply } from '#core/api/objectRecords.ts'
import { runUserAction } from '#core/api/write.ts'
import { refetchAfterWrite } from '#core/cacheKeys.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { useTexts } from '#locale/translate.ts'
import { type ImportFile, readImportFile } from '../../importFiles/readImportFile.ts'
import { OBJECT_KEYS } from '../objectKeys.ts'

type Progress = { runningStep?: 'checking' | 'importing'; reply?: ObjectImportReply; error?: string }

const createColumnMapping = ({ encabezados }: ImportTable, fieldOf: (column: number) => string | null | undefined) =>
  Object.fromEntries(encabezados.map((_, column) => [column, fieldOf(column) || null]))

/**
 * Imports a file. Each time the user assigns a field to a column, a new dry run starts. The user can import the rows
 * only after the newest dry run has finished.
 */
export function useObjectImport(key: string) {
  const t = useTexts(objectTexts)
  const cache = useQueryClient()
  const [table, setTable] = useState<ImportFile>()
  const [mapping, setMapping] = useState<ColumnMapping>()
  const [progress, setProgress] = useState<Progress>({})
  const newestRun = useRef(0)

  const send = ({ encabezados, filas }: ImportFile, confirmar: boolean, mapeo?: ColumnMapping) =>
    apiClient.importObjRows(key, { encabezados, filas, mapeo, confirmar })

  /** Starts a dry run. Without `mapeo`, the server suggests which field belongs to each column. */
  async function dryRun(file: ImportFile, mapeo?: ColumnMapping) {
    // The import button may appear below the pointer. Ignore the second click of a double click, so that it does not
    // start the import.
    ignoreDoubleClick()
    const runNumber = ++newestRun.current
    setMapping(mapeo)
    setProgress(({ reply }) => ({ runningStep: 'checking', reply }))
    try {
      const reply = await send(file, false, mapeo)
      if (runNumber !== newestRun.current) return
      if (!mapeo) setMapping(createColumnMapping(file, (column) => reply.mapeo?.[column]))
      setProgress({ reply: { ...reply, simulacion: true } })
    } catch (error) {
      if (runNumber === newestRun.current) setProgress({ error: errorMessage(error) })
    }
  }

  async function readFile(file: File) {
    if (progress.runningStep) return
    setProgress({ runningStep: 'checking' })
    try {
      const cells = await readImportFile(file)
      setTable(cells)
      await dryRun(cells)
    } catch (error) {
      setProgress({ error: errorMessage(error) })
    }
  }

  /** Assigns a field to a column. If the field was assigned to another column, that column is no longer imported. */
  function assignField(chosen: number, field: string) {
    const fieldOf = (column: number) =>
      column === chosen ? field : mapping?.[column] === field ? null : mapping?.[column]
    if (table) void dryRun(table, createColumnMapping(table, fieldOf))
  }

  async function importRows() {
    const { runningStep, reply } = progress
    if (runningStep || !table) return
    setProgress({ runningStep: 'importing', reply })
    try {
      setProgress({ reply: await runUserAction(() => send(table, true, mapping)) })
      void refetchAfterWrite(cache, OBJECT_KEYS)
    } catch (error) {
      const message = errorMessage(error, undefined, t('object.import_unsure'))
      if (!isOutcomeUnknown(error)) return setProgress({ error: message })
      const outcomeUnknown = { reply, error: message }
      setProgress({ ...outcomeUnknown, runningStep: 'checking' })
      const runNumber = newestRun.current
      await refetchAfterWrite(cache, OBJECT_KEYS)
      if (runNumber === newestRun.current) setProgress(outcomeUnknown)
    }
  }

  return {
    ...progress,
    table,
    mapping,
    readFile,
    assignField,
    importRows,
    retryDryRun: () => table && dryRun(table, mapping),
  }
}
