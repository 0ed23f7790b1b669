/*
 * Derives what the screen displays about a run from the server data: its history entry, texts,
 * side names, title, issues and export permission.
 */
import { useMemo } from 'react'
import { asList, asText } from '#base/values.ts'
import { useCan } from '#core/access.ts'
import type { ReconciliationRun, ReconciliationType } from '#core/api/bankAccountingRecords.ts'
import { reconciliationTexts } from '../reconciliationTexts.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'

/** Returns the data of a run together with its texts and labels. */
export function useRunDetails(data: ReconciliationRun, tipo: ReconciliationType) {
  const t = useReconciliationTexts()
  const can = useCan()
  const corrida = data.corrida ?? ''
  // Stays undefined when the history is absent or does not list this run, so the values below need
  // fallbacks.
  const entry = data.historial?.find(({ id }) => id === corrida)
  const texts = useMemo(() => reconciliationTexts(tipo, t.language), [tipo, t])
  // `||` is used instead of `??` so that an empty name also falls back to the general one.
  const labels = useMemo(
    () => ({
      banco: entry?.origen_banco || t.pair('Banco', 'Bank'),
      contabilidad: entry?.origen_empresa || t.pair('Contabilidad', 'Accounting'),
    }),
    [entry, t],
  )
  return {
    data,
    run: { tipo, corrida },
    entry,
    texts,
    labels,
    title: entry?.nombre_asociacion || texts.workspaceTitle,
    sourceIssues: asList(data.revision).map(asText).filter(Boolean),
    mayExport: can('exportar'),
  }
}
