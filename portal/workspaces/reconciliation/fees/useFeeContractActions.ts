import { useState } from 'react'
import { capitalize } from '#base/text.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { AcquirerContract, FeeContract } from '#core/api/periodCloseRecords.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { useWrites } from '../../shared/page/useWrites.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { INITIAL_TERMS, paymentMediaLabels } from './contractTerms.ts'

const AUDIT_KEYS = ['reconcile-fee-sla'] as const

/**
 * Returns the state of the contract form, and the actions on contracts. Call this hook in the common parent of the
 * dashboard and the runs, so that typed text is kept when the user switches between them.
 */
export function useFeeContractActions() {
  const t = useReconciliationTexts()
  const writes = useWrites(AUDIT_KEYS)
  const [formOpen, setFormOpen] = useState(false)
  const draft = useDraft(INITIAL_TERMS, {
    name: formOpen ? 'contrato-arancel' : undefined,
    warnOnLeave: formOpen,
    busy: writes.running === 'save',
    keptAcrossViews: true,
  })
  return {
    writes,
    draft,
    formOpen,
    setFormOpen,
    async save(contract: FeeContract) {
      const notice = t.pair('Contrato guardado y auditoría recalculada.', 'Contract saved and audit recalculated.')
      if (!(await writes.run('save', () => apiClient.reconcileGuardarContrato(contract), notice))) return
      setFormOpen(false)
      draft.restart({ notes: '' })
    },
    async remove({ id, plataforma, medioPago }: AcquirerContract) {
      // A platform may have a contract for each payment method, so the dialog names both.
      const name = `${capitalize(plataforma)} (${paymentMediaLabels(t)[medioPago] ?? medioPago})`
      const title = t.pair('Eliminar contrato', 'Delete contract')
      const agreed = await confirmDialog({
        title,
        message: t.pair('¿Eliminás el contrato de {plataforma}?', 'Delete contract for {plataforma}?', {
          plataforma: name,
        }),
        danger: true,
      })
      const notice = t.pair('Contrato eliminado.', 'Contract removed.')
      if (agreed) await writes.run('remove', () => apiClient.reconcileEliminarContrato(id), notice)
    },
  }
}

export type FeeContractActions = ReturnType<typeof useFeeContractActions>
