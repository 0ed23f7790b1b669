import { memo } from 'react'
import type { SalesWorkspaceData } from '#core/api/cardSaleRecords.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { Change } from '#workspaces/shared/analytics/data/useControls.ts'
import { AlertStrip } from '#workspaces/shared/analytics/figures/AlertStrip.tsx'
import { averageOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import type { SalesControls } from '../salesControls.ts'
import { operationsLabel, useSalesTexts } from '../salesTexts.ts'
import { DailyRhythm } from './DailyRhythm.tsx'
import { InstalmentMix } from './InstalmentMix.tsx'
import { tiersOf } from './instalmentTiers.ts'
import { SalesFigures } from './SalesFigures.tsx'

const ALERT_LEADS = new Map<string, Partial<SalesControls>>([
  ['sin_liquidar', { view: 'operaciones', status: 'sin_liquidar' }],
  ['devoluciones', { view: 'operaciones', status: 'devoluciones' }],
  ['sin_importe', { view: 'operaciones', status: 'sin_importe' }],
  ['sin_sucursal', { view: 'sucursal' }],
])

type Props = { data: SalesWorkspaceData; leadTo: Change<SalesControls> }

/** Remembered, so that typing or opening a sale draws none of it again. */
export const SalesOverview = memo(function SalesOverview({ data, leadTo }: Props) {
  const t = useSalesTexts()
  const { resumen, por_dia: days } = data
  const dailyAverage = averageOf(resumen.bruto_vendido, days.length)
  const tiers = tiersOf(data.por_cuotas, resumen.bruto_vendido, t)

  return (
    <>
      <SalesFigures summary={resumen} dailyAverage={dailyAverage} />
      <div className="grid @3xl:min-h-60 @3xl:grid-cols-12 grid-cols-1 gap-[inherit] *:only:col-span-full empty:hidden">
        {days.length > 0 && <DailyRhythm days={days} average={dailyAverage} />}
        {tiers.length > 0 && (
          <InstalmentMix tiers={tiers} onPick={(cuotas) => leadTo({ cuotas, view: 'operaciones' })} />
        )}
      </div>
      <AlertStrip
        alerts={data.alertas}
        figureOf={({ importe, cantidad }) => formatMoney(importe, null, operationsLabel(cantidad, t))}
        actionOf={({ tipo }) => {
          const lead = ALERT_LEADS.get(tipo)
          return lead && (() => leadTo(lead))
        }}
      />
    </>
  )
})
