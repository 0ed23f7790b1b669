/*
 * Renders the headline figures for promotions: sales, total cost, effective rate, and a control
 * tile for operations outside the usual range. PromotionFigures draws the sales and control cards
 * and leaves the two cost cards to CostFigures, which swaps them for tiles with a note if
 * puede_ver_impuestos is not set. The figures come from one summary, whose anterior part, if there
 * is one, feeds the period badges. A click on the campaigns pill goes to the parent through
 * onCampaigns.
 */
import type { PromotionsSummary } from '#core/api/promotionRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { StatTile } from '#kit/page/StatTile.tsx'
import {
  AlertsIcon,
  CheckCircleIcon,
  CollectionsIcon,
  InstallmentsIcon,
  SparklesIcon,
  TaxesIcon,
} from '#locale/brivokUiIcons.ts'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { FigureCard, FigureCards, FigureFacts } from '#workspaces/shared/analytics/figures/FigureCards.tsx'
import { PeriodDeltaBadge } from '#workspaces/shared/analytics/figures/PeriodDeltaBadge.tsx'
import { NoPermissionNote } from '../NoPermissionNote.tsx'
import { formatCost, usePromotionsTexts } from '../promotionsTexts.ts'

/**
 * Spread into the three period badges so that they share the same settings. Without "as const",
 * the type of worse would widen to string.
 */
const CHANGE_OPTIONS = { magnitudes: true, worse: 'bad' } as const

type Props = { summary: PromotionsSummary; onCampaigns: () => void }

/**
 * Keeps the label and icon of a cost card in place for users without permission. The value is
 * hidden through its class name, and the note goes into the detail.
 */
const FigureWithoutPermission = ({ label, icon, note }: { label: string; icon: Icon; note: string }) => (
  <StatTile
    label={<span className="whitespace-normal">{label}</span>}
    icon={icon}
    value=""
    valueClassName="hidden"
    detail={<NoPermissionNote className="mt-3">{note}</NoPermissionNote>}
  />
)

function CostFigures({ summary }: Pick<Props, 'summary'>) {
  const t = usePromotionsTexts()
  const { anterior, costo_total: cost, alicuota_efectiva: rate, tasa_promedio_informada: stated } = summary
  const { iva_costo_financiero: vat, tasa_directa: fee, cargo_campana: campaigns } = summary
  const costTile = { label: t('promo.cost'), icon: CollectionsIcon }
  const rateTile = { label: t('promo.rate'), icon: TaxesIcon }
  // The hook runs before this early return, so the hook order stays the same if the permission
  // changes between renders. Both branches spread the same costTile and rateTile, which keeps
  // their labels and icons in step.
  if (!summary.puede_ver_impuestos) {
    return (
      <>
        <FigureWithoutPermission {...costTile} note={t('promo.cost_locked')} />
        <FigureWithoutPermission {...rateTile} note={t('promo.rate_locked')} />
      </>
    )
  }
  // Financing is listed even at 0, while VAT and fee turn into false if they are null or 0.
  // Negative amounts are truthy, so a VAT of -21 is still listed, and formatCost drops its sign.
  const parts = [
    t('promo.short_financing', { amount: formatCost(summary.costo_financiero) }),
    Boolean(vat) && t('promo.short_vat', { amount: formatCost(vat) }),
    Boolean(fee) && t('promo.short_fee', { amount: formatCost(fee) }),
  ]
  // The Boolean() around campaigns is needed because React would print a bare 0 left over by &&.
  // The stated rate is compared with null instead, so a stated rate of 0 is shown.
  return (
    <>
      <FigureCard
        {...costTile}
        tone="bad"
        value={formatCost(cost)}
        badge={
          <>
            <PeriodDeltaBadge {...CHANGE_OPTIONS} upIsGood={false} current={cost} previous={anterior?.costo_total} />
            {Boolean(campaigns) && (
              <Pill tone="warn">{t('promo.plus_campaigns', { amount: formatCost(campaigns) })}</Pill>
            )}
          </>
        }
        hint={<FigureFacts facts={parts} />}
      />
      <FigureCard
        {...rateTile}
        value={formatPercent(rate)}
        badge={
          <PeriodDeltaBadge
            {...CHANGE_OPTIONS}
            upIsGood={false}
            moneyFormat={false}
            digits={2}
            current={rate}
            previous={anterior?.alicuota_efectiva}
          />
        }
        side={stated != null && t('promo.stated', { rate: formatPercent(stated) })}
        hint={t('promo.with_cost', { n: formatNumber(summary.con_costo_operaciones) })}
      />
    </>
  )
}

export function PromotionFigures({ summary, onCampaigns }: Props) {
  const t = usePromotionsTexts()
  const { bruto_en_promocion: sold, participacion_ventas: share } = summary
  const { fuera_de_habitual: outliers, campanas_operaciones: campaigns } = summary
  // A single outlier is enough to switch the tile from ok to bad.
  const controlTile =
    outliers > 0
      ? ({ icon: AlertsIcon, tone: 'bad', value: formatNumber(outliers), hint: t('promo.outliers_hint') } as const)
      : ({ icon: CheckCircleIcon, tone: 'ok', value: t('promo.in_range'), hint: t('promo.in_range_hint') } as const)
  return (
    <FigureCards>
      <FigureCard
        label={t('promo.sold')}
        icon={InstallmentsIcon}
        tone="accent"
        value={formatMoney(sold)}
        badge={<PeriodDeltaBadge {...CHANGE_OPTIONS} current={sold} previous={summary.anterior?.bruto_en_promocion} />}
        side={t('promo.ops', { n: formatNumber(summary.operaciones) })}
        hint={share == null ? t('promo.sold_hint') : t('promo.of_sales', { share: formatPercent(share, 1) })}
      />
      <CostFigures summary={summary} />
      <FigureCard
        {...controlTile}
        label={t('promo.control')}
        badge={
          campaigns > 0 && (
            <button type="button" onClick={onCampaigns} className="touch-target flex rounded-full hover:underline">
              <Pill tone="warn">
                <SparklesIcon className="size-3.5" />
                <span>{t('promo.campaigns', { n: formatNumber(campaigns) })}</span>
              </Pill>
            </button>
          )
        }
      />
    </FigureCards>
  )
}
