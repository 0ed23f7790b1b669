import { useMemo } from 'react'
import { joinFacts } from '#base/text.ts'
import type { BankCurrencyTotals, BankDayFlow } from '#core/api/bankRecords.ts'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { formatMoney } from '#locale/formatNumbers.ts'
import { ChartFrame } from '#widgets/charts/ChartFrame.tsx'
import { Swatch } from '#widgets/charts/ChartTooltip.tsx'
import { textureOf, toneColors } from '#widgets/charts/colours.ts'
import { FIRST_VIEW, seriesModel } from '#widgets/charts/seriesModel.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { currencyLabel, formatAccountCount } from '../bankLabels.ts'

const SeriesPlot = lazyComponent(() => import('#widgets/charts/SeriesPlot.tsx'), 'SeriesPlot')

const SIDES = [
  { nombre: 'Ingresos', field: 'ingresos', colour: toneColors.green },
  { nombre: 'Egresos', field: 'egresos', colour: toneColors.rose },
] as const

function createFlowChart(allDays: BankDayFlow[], currency: string) {
  const days = allDays.filter(({ moneda }) => moneda === currency)
  const model = seriesModel(
    {
      kind: 'columnas',
      xs: days.map(({ fecha }) => fecha),
      series: SIDES.map(({ nombre, field }) => ({ nombre, valores: days.map((day) => day[field] / 100) })),
      fmt: (amount) => formatMoney(amount, currency),
      palette: SIDES.map(({ colour }) => colour),
      widestColumn: 22,
    },
    FIRST_VIEW,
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
  const legend = SIDES.map(({ nombre, colour }, index) => (
    <span key={nombre} className="flex items-center gap-1.5 text-caption text-muted">
      <Swatch colour={colour} texture={textureOf(index)} />
      {nombre}
    </span>
  ))
  return (
    <TitledCard
      title="Flujo diario"
      description={joinFacts(currencyLabel(moneda), formatAccountCount(cuentas))}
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
