/*
 * Holds the contents of the two boxes in an operation's detail: what the sale cost and how it was
 * settled. Both are lists of labelled lines with the same layout. The cost box mixes figures from
 * the table row and the loaded sale, while the settlement box needs the sale alone. Neither loads
 * anything or checks permission, so the caller must decide whether costs may be shown.
 */
import type { SaleDetailRecord } from '#core/api/cardSaleRecords.ts'
import type { PromotedSaleRow } from '#core/api/promotionRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { ClockIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, formatPercent } from '#locale/formatNumbers.ts'
import { settlementNumber } from '#workspaces/shared/settlements/settlementLabels.ts'
import { formatCost, isKnownRate, usePromotionsTexts } from '../promotionsTexts.ts'

const LINE_LIST_CLASSES = 'grid grid-cols-1 gap-1 px-3 py-2'

/**
 * `children` must be text, so callers format amounts and dates first. The `div` keeps each label
 * and its value together inside the surrounding `dl`.
 */
const LabeledLine = ({ label, className, children }: { label: string; className?: string; children: string }) => (
  <div className={classNames('flex justify-between gap-3', className)}>
    <dt className="text-muted">{label}</dt>
    <dd className="figures">{children}</dd>
  </div>
)

/** Shows the parts of the cost. The total comes from the server and may exclude the campaign charge. */
export function CostComposition({ row, sale }: { row: PromotedSaleRow; sale: SaleDetailRecord }) {
  const t = usePromotionsTexts()
  // Four parts come from the table row, and the campaign charge comes from the loaded sale. `as
  // const` keeps the text keys as literal types for `t`, and each key also serves as the React key
  // of its line.
  const parts = [
    ['promo.line_financing', row.costo_financiero],
    ['promo.line_vat', row.iva_costo_financiero],
    ['promo.part_td', row.tasa_directa],
    ['promo.line_fee_vat', row.iva_tasa_directa],
    ['promo.line_campaign', sale.cargo_campana],
  ] as const
  // Parts that are null or zero get no line: with a financing cost of 100 and a direct fee of 0,
  // only the financing is listed. The total is shown in any case. Below it, the real rate is
  // coloured as bad when the row is unusual. The usual rate is compared with null, so a rate of 0
  // would still be shown.
  return (
    <>
      <dl className={LINE_LIST_CLASSES}>
        <LabeledLine label={t('promo.line_gross')}>{formatMoney(sale.bruto)}</LabeledLine>
        {parts
          .filter(([, cost]) => cost)
          .map(([text, cost]) => (
            <LabeledLine key={text} label={t(text)}>
              {formatCost(cost)}
            </LabeledLine>
          ))}
        <LabeledLine label={t('promo.cost')} className="border-t pt-1 font-semibold *:text-ink">
          {formatCost(row.costo_total)}
        </LabeledLine>
      </dl>
      <p className="flex flex-wrap gap-x-4 px-3 pb-2 text-caption text-muted tabular-nums">
        <span className={classNames('font-semibold', row.atipico ? 'text-bad' : 'text-ink')}>
          {t('promo.real_rate', { rate: formatPercent(row.alicuota_efectiva) })}
        </span>
        {isKnownRate(row.tasa_plan) && <span>{t('promo.plan_rate', { rate: formatPercent(row.tasa_plan) })}</span>}
        {row.alicuota_habitual != null && (
          <span>{t('promo.usual_rate', { rate: formatPercent(row.alicuota_habitual) })}</span>
        )}
      </p>
    </>
  )
}

export function LinkedSettlement({ sale: { liquidacion, cuota, cuotas } }: { sale: SaleDetailRecord }) {
  const t = usePromotionsTexts()
  // Without a settlement only a waiting notice is shown. Returning here also lets the lines below
  // read `liquidacion` without null checks.
  if (!liquidacion) {
    return (
      <p className="flex items-center gap-2 p-3 text-muted text-note">
        <ClockIcon className="shrink-0 text-warn" />
        {t('promo.unsettled')}
      </p>
    )
  }
  // The instalment line needs both numbers, so that instalment 2 of 6 reads as "2 / 6". If either
  // is missing, the line is left out.
  return (
    <dl className={LINE_LIST_CLASSES}>
      <LabeledLine label={t('promo.statement')}>{settlementNumber(liquidacion)}</LabeledLine>
      <LabeledLine label={t('promo.payday')}>{formatDate(liquidacion.fecha)}</LabeledLine>
      <LabeledLine label={t('promo.settlement_gross')}>{formatMoney(liquidacion.bruto)}</LabeledLine>
      <LabeledLine label={t('promo.settlement_net')} className="text-ok">
        {formatMoney(liquidacion.neto)}
      </LabeledLine>
      {cuota != null && cuotas != null && (
        <LabeledLine label={t('promo.settled_installment')}>{`${cuota} / ${cuotas}`}</LabeledLine>
      )}
    </dl>
  )
}
