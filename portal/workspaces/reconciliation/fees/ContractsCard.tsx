/*
 * Lists the acquirer contracts as chips and opens the form that adds one. The open state, the
 * draft and the writes come from the shared `contracts` object, so the form, the delete buttons
 * and the result message reflect the same operation. Users without the `editar_datos` permission
 * see the list but neither the toggle nor the delete buttons.
 */
import { useFocusAfterViewChange } from '#base/lostFocus.ts'
import { useCan } from '#core/access.ts'
import type { AcquirerContract } from '#core/api/periodCloseRecords.ts'
import { ActionButton, IconButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { PlusIcon, TrashIcon } from '#locale/brivokUiIcons.ts'
import { WriteResultAlert } from '../../shared/page/PageAlerts.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { ContractForm } from './ContractForm.tsx'
import { formatBasisPoints, paymentMediaLabels } from './contractTerms.ts'
import type { FeeContractActions } from './useFeeContractActions.ts'

/**
 * Shows one contract with its fee, VAT and term. `remove` asks for confirmation before it deletes,
 * so the click handler needs no dialog. The delete button is disabled through the shared `writes`,
 * which blocks it on the other chips too while a write is busy.
 */
function ContractChip({ contract, contracts }: { contract: AcquirerContract; contracts: FeeContractActions }) {
  const t = useReconciliationTexts()
  const can = useCan()
  // Rates are in basis points: 180 and 2100 read "1.80% + IVA 21.00%", and a VAT of 0 is left out.
  // A term of 2 shows as "T+2". A payment method without a label falls back to its raw code.
  const { plataforma, medioPago, arancelBp, ivaSobreArancelBp, slaDiasHabiles } = contract
  return (
    <li className="flex min-h-10 min-w-0 items-center gap-2 rounded-control border border-line py-1 pr-1.5 pl-3 text-compact">
      <div className="wrap-anywhere min-w-0 flex-1">
        <p>
          <b className="font-semibold capitalize">{plataforma}</b>{' '}
          <span className="text-muted">({paymentMediaLabels(t)[medioPago] ?? medioPago})</span>
        </p>
        <p className="text-caption tabular-nums">
          {formatBasisPoints(arancelBp)}
          {ivaSobreArancelBp > 0 && ` + IVA ${formatBasisPoints(ivaSobreArancelBp)}`}
        </p>
      </div>
      <Pill>T+{slaDiasHabiles}</Pill>
      {can('editar_datos') && (
        <IconButton
          label={t.pair('Eliminar contrato', 'Delete contract')}
          disabled={contracts.writes.busy}
          onClick={() => contracts.remove(contract)}
          className="print:hidden [&_svg]:size-4"
        >
          <TrashIcon />
        </IconButton>
      )}
    </li>
  )
}

/**
 * The list comes with the report and is replaced when the audit is loaded again, while `contracts`
 * outlives that reload with the open form and its draft.
 */
export function ContractsCard({ list, contracts }: { list: AcquirerContract[]; contracts: FeeContractActions }) {
  const t = useReconciliationTexts()
  const can = useCan()
  const { formOpen, setFormOpen, writes } = contracts
  // Both conditions can end with the removal of an element that holds the focus: the form after a
  // save, Escape or a cancel, and a chip after its deletion. The ref marks the toggle button,
  // which stays in place in both cases.
  const toggle = useFocusAfterViewChange<HTMLButtonElement>(formOpen || writes.running === 'remove')
  return (
    <TitledCard
      title={t.pair(
        'Tarifas y plazos contractuales (adquirentes / PSPs)',
        'Contractual fee & SLA terms (acquirers / PSPs)',
      )}
      description={t.pair(
        'Cargá el arancel pactado y los días hábiles T+N de cada adquirente para auditar sobrecargos y demoras automáticamente.',
        'Configure contractual rates and T+N business days per acquirer to audit overcharges and payout delays automatically.',
      )}
      action={
        can('editar_datos') && (
          <ActionButton
            ref={toggle}
            type="button"
            variant={formOpen ? 'ghost' : 'dark'}
            aria-expanded={formOpen}
            onClick={() => setFormOpen(!formOpen)}
            className="print:hidden"
          >
            <PlusIcon className={formOpen ? 'rotate-45' : undefined} />
            {formOpen ? t.pair('Cancelar', 'Cancel') : t.pair('Nuevo contrato', 'New contract')}
          </ActionButton>
        )
      }
    >
      <div className="grid grid-cols-1 gap-3 px-4.5 pt-1 pb-4">
        {formOpen && <ContractForm contracts={contracts} />}
        {/* Place the message between the form's save button and the delete buttons, so that it is visible on a
            phone, where the form fills the screen. */}
        <WriteResultAlert writes={writes} />
        {list.length ? (
          <ul className="grid @4xl:grid-cols-3 @xl:grid-cols-2 grid-cols-1 gap-2">
            {list.map((contract) => (
              <ContractChip key={contract.id} contract={contract} contracts={contracts} />
            ))}
          </ul>
        ) : (
          <p className="text-compact text-muted">
            {t.pair(
              'Todavía no cargaste contratos de adquirentes. Cargá el primero arriba para activar la detección de sobrecargos y demoras.',
              'No acquirer contracts configured yet. Add one above to detect overcharges and SLA delays.',
            )}
          </p>
        )}
      </div>
    </TitledCard>
  )
}
