import { memo, useState } from 'react'
import type { SalesWorkspaceData } from '#core/api/cardSaleRecords.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import { AlertStrip } from '#workspaces/shared/analytics/figures/AlertStrip.tsx'
import { averageOf, totalOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import type { SalesControls } from '../salesControls.ts'
import { formatOperationCount, useSalesTexts } from '../salesTexts.ts'
import { DailySalesChart } from './DailySalesChart.tsx'
import { InstallmentMix } from './InstallmentMix.tsx'
import { groupPlansIntoTiers } from './installmentTiers.ts'
import { SalesFigures } from './SalesFigures.tsx'

const ALERT_CONTROLS = new Map<string, Partial<SalesControls>>([
  ['sin_liquidar', { status: 'sin_liquidar' }],
  ['devoluciones', { status: 'devoluciones' }],
  ['sin_importe', { status: 'sin_importe' }],
  ['sin_sucursal', { view: 'sucursal' }],
])

/**
 * Returns installment plans that add up to the summary's figures. With a chosen status, the server may filter the plans
 * but not the figures. A chart of the refunds alone would look like one of all sales, so this returns the last
 * unfiltered plans instead, or none if they do not add up either.
 */
function usePlansMatchingFigures({ por_cuotas: plans, resumen }: SalesWorkspaceData, status: string) {
  const [lastUnfiltered, setLastUnfiltered] = useState(plans)
  if (status === 'todas') {
    if (plans !== lastUnfiltered) setLastUnfiltered(plans)
    return plans
  }
  const addUpToFigures = (some: typeof plans) =>
    totalOf(some, (plan) => plan.operaciones) === resumen.operaciones &&
    Math.abs((totalOf(some, (plan) => plan.bruto_vendido) ?? 0) - (resumen.bruto_vendido ?? 0)) < 1
  return [plans, lastUnfiltered].find(addUpToFigures) ?? []
}

type Props = {
  data: SalesWorkspaceData
  /** The status filter with which `data` was requested. */
  status: string
  changeAndScroll: ChangeControls<SalesControls>
}

/** Memoized, so that typing or opening a sale does not re-render the overview. */
export const SalesOverview = memo(function SalesOverview({ data, status, changeAndScroll }: Props) {
  const t = useSalesTexts()
  const { resumen, por_dia: days } = data
  const dailyAverage = averageOf(resumen.bruto_vendido, days.length)
  const tiers = groupPlansIntoTiers(usePlansMatchingFigures(data, status), resumen.bruto_vendido, t)
  const showSales = (newControls: Partial<SalesControls>) => changeAndScroll({ view: 'operaciones', ...newControls })

  return (
    <>
      <SalesFigures summary={resumen} dailyAverage={dailyAverage} />
      <div className="grid @3xl:min-h-60 @3xl:grid-cols-12 grid-cols-1 gap-[inherit] *:only:col-span-full empty:hidden">
        {days.length > 0 && <DailySalesChart days={days} average={dailyAverage} />}
        {tiers.length > 0 && (
          <InstallmentMix tiers={tiers} onPick={(cuotas) => showSales({ cuotas, status: 'todas' })} />
        )}
      </div>
      <AlertStrip
        alerts={data.alertas}
        figureOf={({ importe, cantidad }) => formatMoney(importe, null, formatOperationCount(cantidad, t))}
        actionOf={({ tipo }) => {
          const newControls = ALERT_CONTROLS.get(tipo)
          return newControls && (() => showSales(newControls))
        }}
      />
    </>
  )
})
