/*
 * Puts together the overview of the promotions workspace: headline figures, the installment and
 * cost mix, and the alerts. Clicks become changes to the workspace controls. Picking a tier goes
 * through change, while the campaigns pill and the alerts go through changeAndScroll, because they
 * switch to the operations list.
 */
import { memo } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { PromotionStatus, PromotionsWorkspaceData } from '#core/api/promotionRecords.ts'
import { AlertsIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import { AlertStrip } from '#workspaces/shared/analytics/figures/AlertStrip.tsx'
import type { PromotionsControls } from '../promotionsControls.ts'
import { formatCost } from '../promotionsTexts.ts'
import { calculateCostShares } from '../shares.ts'
import { CostStructureCard, InstallmentTiersCard } from './mixCards.tsx'
import { PromotionFigures } from './PromotionFigures.tsx'

/**
 * Maps an alert's tipo to the status filter that its click applies. The keys are plain strings, so
 * a type that is not listed yields undefined and opens the operations without a status.
 */
const ALERT_STATUSES = new Map<string, PromotionStatus>([
  ['sin_costo_en_cuotas', 'sin_costo'],
  ['cargos_campana', 'campanas'],
  ['costo_atipico', 'con_costo'],
])

type Props = {
  data: PromotionsWorkspaceData
  tier: NamedGroup | undefined
  change: ChangeControls<PromotionsControls>
  changeAndScroll: ChangeControls<PromotionsControls>
}

/** Memoized, so that typing or opening an operation does not re-render the overview. */
export const PromotionsOverview = memo(function PromotionsOverview({ data, tier, change, changeAndScroll }: Props) {
  // The figures and the cost shares both need a summary, so nothing is drawn without one.
  const { resumen, mix_cuotas: tiers } = data
  if (!resumen) return null
  const parts = calculateCostShares(resumen)
  // With no status, the spread adds nothing, so the change has no status key at all instead of one
  // set to undefined.
  const showOperations = (status?: PromotionStatus) =>
    changeAndScroll({ view: 'operaciones', ...(status && { status }) })

  // The mix row appears if there is a cost part or at least one tier with sales or operations. If
  // the tiers card is alone in the grid, the only: variant stretches it over the full width.
  return (
    <>
      <PromotionFigures summary={resumen} onCampaigns={() => showOperations('campanas')} />
      {(parts.length > 0 || tiers.some(({ bruto, operaciones }) => bruto > 0 || operaciones > 0)) && (
        <div className="grid @4xl:grid-cols-3 grid-cols-1 gap-[inherit] *:only:col-span-full">
          <InstallmentTiersCard
            tiers={tiers}
            seesCosts={Boolean(resumen.puede_ver_impuestos)}
            picked={tier}
            onPick={(cuotas) => change({ cuotas })}
          />
          {parts.length > 0 && <CostStructureCard parts={parts} />}
        </div>
      )}
      <AlertStrip
        alerts={data.alertas}
        seriousIcon={AlertsIcon}
        figureOf={({ cantidad, importe }) =>
          joinWithDots(formatNumber(cantidad), importe != null && formatCost(importe))
        }
        actionOf={({ tipo }) =>
          () =>
            showOperations(ALERT_STATUSES.get(tipo))
          }
      />
    </>
  )
})
