/*
 * Shows the summary of one currency: three tiles with the main figures, a chart of the value over
 * time next to the distribution by holding, and the full table of holdings below. The group holds
 * its amounts in cents. The tiles take them in that form, while the chart and the bars need units,
 * so their amounts are converted first and formatted with `money`.
 */
import { joinWithDots } from '#base/text.ts'
import type { PortfolioGroup, PortfolioPosition } from '#core/api/portfolioRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { ChartBarIcon, ChartLineIcon, CollectionsIcon, WalletIcon } from '#locale/brivokUiIcons.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { Cents, Units } from '#locale/money.ts'
import { SeriesChart } from '#widgets/charts/SeriesChart.tsx'
import { BarList } from '#widgets/points/BarList.tsx'
import { PortfolioPositionsTable } from './PortfolioPositionsTable.tsx'
import { PortfolioPanel, PortfolioTile, ResultTile, ThreeTiles } from './portfolioParts.tsx'

/**
 * The check for null matters because `null / 100` is 0 in JavaScript, so a day without a known
 * value would be drawn as a fall to zero. 10_000 cents become 100.
 */
const centsToUnits = (cents: Cents | null) => (cents == null ? null : cents / 100)

type Props = { group: PortfolioGroup; onOpen: (holding: PortfolioPosition) => void }

/**
 * The dates and both series of the chart come from the same list of days, so they have equal
 * lengths and the values at one index belong to one day. Without any days, a message replaces the
 * chart. The key of a bar joins the name with the account, which keeps apart holdings of the same
 * name in different accounts.
 */
export function PortfolioSummary({ group, onOpen }: Props) {
  const { moneda: currency, posiciones: holdings, evolucion: days, rendimiento } = group
  // Expects units. An amount in cents has to go through `centsToUnits` first, or it would appear a
  // hundred times too large.
  const money = (amount?: Units | null) => formatMoney(amount, currency)
  return (
    <>
      <ThreeTiles>
        <PortfolioTile
          label="Valor invertido"
          icon={WalletIcon}
          tone="accent"
          cents={group.invertido}
          currency={currency}
        />
        <PortfolioTile
          label="Efectivo disponible"
          icon={CollectionsIcon}
          tone="green"
          cents={group.efectivo}
          currency={currency}
        />
        <ResultTile
          label="Resultado del período"
          cents={rendimiento.resultado}
          currency={currency}
          detail={rendimiento.motivo}
        />
      </ThreeTiles>
      <div className="grid @4xl:grid-cols-[1.6fr_1fr] grid-cols-1 gap-x-6 gap-y-3">
        <PortfolioPanel icon={ChartLineIcon} title="Evolución de la cartera">
          {days.length ? (
            <SeriesChart
              kind="linea"
              negativeIsLoss
              xs={days.map(({ fecha }) => fecha)}
              series={[
                { nombre: 'Inversiones', valores: days.map(({ invertido }) => centsToUnits(invertido)) },
                { nombre: 'Efectivo', valores: days.map(({ efectivo }) => centsToUnits(efectivo)) },
              ]}
              fmt={money}
            />
          ) : (
            <EmptyState>No sabemos cuánto valían tus inversiones en este período.</EmptyState>
          )}
        </PortfolioPanel>
        <PortfolioPanel icon={ChartBarIcon} title="Distribución por inversión">
          <BarList
            negativeIsLoss
            points={holdings.map(({ nombre, cuenta, valor }) => ({
              clave: joinWithDots(nombre, cuenta),
              valor: centsToUnits(valor),
            }))}
            fmt={money}
          />
        </PortfolioPanel>
      </div>
      <PortfolioPanel icon={WalletIcon} title="Tus inversiones">
        <PortfolioPositionsTable group={group} onOpen={onOpen} />
      </PortfolioPanel>
    </>
  )
}
