import { apiClient } from '#core/api/apiClient.ts'
import type { ReconciliationGroup, WorkspaceExport } from '#core/api/bankAccountingRecords.ts'
import type { Query } from '#core/api/path.ts'
import type { useAction } from '#kit/actions/useAction.ts'
import { copyText } from '#kit/actions/useCopy.ts'
import { saveCsvFile } from '#kit/download.ts'
import { idsBySide, type Movements, movementsInGroup } from '../movements.ts'
import { parametersOfRun, type RunRef } from '../queries.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { emptyWorktableState } from '../worktable/worktableState.ts'
import type { MovementPages } from './useMovementPages.ts'

const selectedIdsParameter = (rows?: Movements) => ({ seleccion: rows && JSON.stringify(idsBySide(rows)) })
const saveExportedCsv = ({ csv, nombre }: WorkspaceExport) => saveCsvFile(csv, nombre)

/**
 * Exports movements. The server creates the file, which is saved or copied unchanged. Set `tableShown` if the open tab
 * shows a table.
 */
export function useMovementExports(
  run: RunRef,
  pages: MovementPages,
  tableShown: boolean,
  exportAction: ReturnType<typeof useAction>,
) {
  const t = useReconciliationTexts()
  const fallback = t.pair('No pudimos exportar los movimientos.', 'Could not export transactions.')

  async function fetchExport(query: Query): Promise<WorkspaceExport> {
    const { exportacion } = await apiClient.bankAccounting({
      ...parametersOfRun(run),
      vista: 'exportar_trabajo',
      ...query,
    })
    if (!exportacion?.csv) throw new Error(t.pair('No se pudo preparar el archivo.', 'Could not prepare the file.'))
    return exportacion
  }

  const runExport = (task: () => Promise<void>, notice?: string) =>
    exportAction.run(task, { name: 'export', notice, fallback })

  const saveMovements = (query: Query) => runExport(() => fetchExport(query).then(saveExportedCsv))

  // Use the filters as typed, even if the table has not sent them yet. If the open tab has no table, the user does not
  // see any filters, so export all movements of `pages.view`.
  const buildExportQuery = (rows?: Movements) => ({
    origen: pages.view,
    tabla: JSON.stringify(tableShown ? pages.table : emptyWorktableState()),
    solo_pendientes: tableShown && pages.onlyPending,
    ...selectedIdsParameter(rows),
  })

  async function fetchText(query: Query): Promise<string> {
    const { tsv } = await fetchExport(query)
    if (!tsv) throw new Error(fallback)
    return tsv
  }

  async function copyToClipboard(query: Query) {
    if (!(await copyText(fetchText(query)))) throw new Error(fallback)
  }

  return {
    running: exportAction.running === 'export',
    /** Exports the whole view, or only `rows`. */
    exportWorkspaceMovements: (rows?: Movements) => saveMovements(buildExportQuery(rows)),
    copyMovements: (rows: Movements) =>
      runExport(
        () => copyToClipboard(buildExportQuery(rows)),
        t.pair(
          'Copiamos los movimientos para pegarlos en una planilla.',
          'Transactions copied for pasting into a spreadsheet.',
        ),
      ),
    exportGroupMovements: (group: ReconciliationGroup) =>
      saveMovements({ origen: 'banco', ...selectedIdsParameter(movementsInGroup(group)) }),
  }
}
