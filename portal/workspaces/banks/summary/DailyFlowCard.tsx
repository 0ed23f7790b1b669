import { useMemo } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { BankCurrencyTotals, BankDayFlow } from '#core/api/bankRecords.ts'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { formatMoney } from '#locale/formatNumbers.ts'
import { buildSeriesModel, INITIAL_CHOICES } from '#widgets/charts/buildSeriesModel.ts'
import { ChartFrame } from '#widgets/charts/ChartFrame.tsx'
import { Swatch } from '#widgets/charts/ChartTooltip.tsx'
import { toneColors } from '#widgets/charts/colors.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { currencyLabel, formatAccountCount } from '../bankLabels.ts'

const SeriesPlot = lazyComponent(() => import('#widgets/charts/SeriesPlot.tsx'), 'SeriesPlot')

const SIDES = [
  { nombre: 'Ingresos', field: 'ingresos', color: toneColors.green },
  { nombre: 'Egresos', field: 'egresos', color: toneColors.rose },
] as const

function createFlowChart(allDays: BankDayFlow[], currency: string) {
  const days = allDays.filter(({ moneda }) => moneda === currency)
  const model = buildSeriesModel(
    {
      kind: 'columnas',
      xs: days.map(({ fecha }) => fecha),
      series: SIDES.map(({ nombre, field }) => ({ nombre, valores: days.map((day) => day[field] / 100) })),
      fmt: (amount) => formatMoney(amount, currency),
      palette: SIDES.map(({ color }) => color),
      maxColumnWidth: 22,
    },
    INITIAL_CHOICES,
  )
  return { model, label: 'Ingresos y egresos de cada día', zoom: false }
}

export function DailyFlowCard({
  days,
  totals: { moneda, cuentas },
}: {
  days: BankDayFlow[]
  totals: BankCurrencyTotals
}) {
  const plot = useMemo(() => createFlowChart(days, moneda), [days, moneda])
  const legend = SIDES.map(({ nombre, color }) => (
    <span key={nombre} className="flex items-center gap-1.5 text-caption text-muted">
      <Swatch color={color} />
      {nombre}
    </span>
  ))
  return (
    <TitledCard
      title="Flujo diario"
      description={joinWithDots(currencyLabel(moneda), formatAccountCount(cuentas))}
      action={legend}
    >
      <div className="mt-auto px-4.5 pb-3">
        {plot.model.xs.length ? (
          <ChartFrame plot={SeriesPlot} props={plot} className="h-67.5" />
        ) : (
          <EmptyState className="h-67.5">No hay movimientos en este período.</EmptyState>
        )}
      </div>
    </TitledCard>
  )
}
