import type { RuleApproval } from '#core/api/bankAccountingRecords.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import type { Workspace } from '../run/useWorkspace.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'

/** Returns the decision that confirms the displayed batch of matches, or undefined if there is none. */
export function decisionToConfirmBatch(approval?: RuleApproval | null) {
  const { confirmables: cantidad, lote_revision } = approval ?? {}
  return cantidad && lote_revision ? { accion: 'confirmar_aprobadas' as const, cantidad, lote_revision } : undefined
}

/**
 * Returns the decisions about rules. Each asks for confirmation. The request contains the version and the batch that
 * the user saw.
 */
export function useRuleDecisions({ data: { automatica }, submitDecision }: Workspace) {
  const t = useReconciliationTexts()
  return {
    async approve() {
      const message = t.pair('¿Aprobás estas reglas para próximos archivos?', 'Approve these rules for future files?')
      if (automatica?.puede_aprobar && (await confirmDialog({ message }))) {
        await submitDecision({ accion: 'aprobar_regla', version: automatica.version })
      }
    },
    async confirmBatch() {
      const batch = decisionToConfirmBatch(automatica)
      const message = t.pair(
        '¿Confirmás todas las coincidencias que cumplen las reglas aprobadas?',
        'Confirm all matches that follow approved rules?',
      )
      if (batch && automatica?.habilitada && (await confirmDialog({ message }))) {
        await submitDecision({ ...batch, version: automatica.version })
      }
    },
  }
}
