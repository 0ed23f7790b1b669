import { useState } from 'react'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { validateVisibleDates } from '#kit/fields/validateVisibleDates.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { currentMonthRange } from '../booksLabels.ts'
import { FilterRow, PeriodFields } from '../parts/filters.tsx'
import { BarNotice } from '../parts/notices.tsx'
import { bookCacheKeys } from '../queries.ts'
import { PostingLists } from './PostingLists.tsx'
import { postingApi } from './postingApi.ts'

/**
 * Lets the user confirm the posting rules and post a period automatically. Repeating an action does no harm, so its
 * button is disabled only while it runs.
 */
export function AutomaticPostingTab({ sociedad, puedeEditar }: { sociedad: string; puedeEditar: boolean }) {
  const [period, setPeriod] = useState(currentMonthRange)
  const confirming = useAction()
  const posting = useAction()
  const refresh = bookCacheKeys(sociedad)

  function confirmRules() {
    posting.dismiss()
    void confirming.run(() => postingApi.confirmRules(sociedad), {
      refresh,
      fallback: 'Error al confirmar reglas.',
      notice: ({ confirmadas }) => `Se confirmaron ${confirmadas} reglas contables sobre tu plan de cuentas.`,
    })
  }

  function postPeriod() {
    if (!validateVisibleDates()) return
    confirming.dismiss()
    void posting.run(() => postingApi.postPeriod(sociedad, period), {
      refresh,
      fallback: 'Error al contabilizar.',
      advice: 'Podés contabilizar el período otra vez: lo que ya está contabilizado no se duplica.',
      notice: ({ contabilizados, omitidosIdempotentes, pendientes }) =>
        `Contabilización lista: ${contabilizados} asiento(s) nuevo(s), ${omitidosIdempotentes} ya contabilizado(s) y ${pendientes} pendiente(s).`,
    })
  }

  return (
    <>
      <BarNotice>
        <ActionLine {...confirming} />
        <ActionLine {...posting} />
      </BarNotice>
      <TitledCard
        title="Contabilizar ventas POS y compras automáticamente"
        description="Genera asientos balanceados con los importes exactos de cada fuente. Nunca inventa cuentas: lo que no tiene regla confirmada queda en la bandeja de pendientes."
      >
        <FilterRow
          end={
            puedeEditar && (
              <>
                <Button aria-disabled={confirming.busy} onClick={confirmRules}>
                  {confirming.busy ? 'Confirmando...' : 'Confirmar reglas estándar'}
                </Button>
                <Button variant="dark" aria-disabled={posting.busy} onClick={postPeriod}>
                  {posting.busy ? 'Contabilizando...' : 'Contabilizar período'}
                </Button>
              </>
            )
          }
        >
          <PeriodFields ordered value={period} onChange={setPeriod} />
        </FilterRow>
      </TitledCard>
      <PostingLists sociedad={sociedad} />
    </>
  )
}
