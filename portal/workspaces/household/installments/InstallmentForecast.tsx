/*
 * Shows the instalment forecast in a card, with a chart that is loaded separately.
 */
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { ChartFrame } from '#widgets/charts/ChartFrame.tsx'
import { TitledCard } from '#workspaces/shared/page/TitledCard.tsx'
import type { ViewProps } from '../useHouseholdData.ts'

/**
 * The dynamic import avoids a static dependency on recharts here. The second argument must match
 * the name that the module exports.
 */
const ForecastPlot = lazyComponent(() => import('./ForecastPlot.tsx'), 'ForecastPlot')

export const InstallmentForecast = ({ data: { installmentForecast, moneda } }: ViewProps) => (
  <TitledCard title="Proyección de cuotas (6 meses)" description={`Compromisos ya asumidos con tarjeta en ${moneda}`}>
    <div className="px-3 pb-3">
      <ChartFrame plot={ForecastPlot} props={{ months: installmentForecast, currency: moneda }} className="h-56" />
    </div>
  </TitledCard>
)
