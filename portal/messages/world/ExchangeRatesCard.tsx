import { asNumber, asRecord } from '#base/values.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { BanknotesIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import type { CardProps } from '../cards/parseCard.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { CardNote } from '../cards/parts/CardNote.tsx'
import { CardTable } from '../cards/parts/CardTable.tsx'
import { recordsOf, trimmedText } from '../cards/parts/cardValues.ts'
import { ExpandableRows } from '../cards/parts/ExpandableRows.tsx'
import { SummaryTile, SummaryTiles } from '../cards/parts/SummaryTile.tsx'

const COLUMNS = [{ name: 'Lugar' }, ...['Compra', 'Venta', 'Dif.'].map((name) => ({ name, figure: true }))]

const formatPrice = (value: unknown) => `$\u00a0${formatNumber(Number(value), 2)}`

function parseBestPrice(value: unknown) {
  const { nombre, precio } = asRecord(value)
  return trimmedText(nombre) && asNumber(precio) !== undefined
    ? { detail: trimmedText(nombre), value: formatPrice(precio) }
    : undefined
}

function findBestPrices(list: unknown) {
  for (const { tipo, mejor_compra, mejor_venta } of recordsOf(list)) {
    const [buy, sell] = [parseBestPrice(mejor_compra), parseBestPrice(mejor_venta)]
    if (typeof tipo === 'string' && buy && sell) return { buy, sell }
  }
}

const isExchangeRate = ({ nombre, compra, venta, diferencia_pct }: Record<string, unknown>) =>
  trimmedText(nombre) && [compra, venta, diferencia_pct].every(Number.isFinite)

const renderRateCells = (quote: Record<string, unknown>) => [
  <div key="place" className="flex @max-md:max-w-28 flex-wrap items-center gap-x-2">
    <span className="font-semibold">{trimmedText(quote.nombre)}</span>
    <span className="text-caption text-muted empty:hidden">{trimmedText(quote.tipo)}</span>
    {quote.actualizada !== true && <Pill tone="warn">Desactualizada</Pill>}
  </div>,
  formatPrice(quote.compra),
  <b key="sale" className="font-bold">
    {formatPrice(quote.venta)}
  </b>,
  <span key="spread" className="text-muted">
    {formatNumber(Number(quote.diferencia_pct), 2)}%
  </span>,
]

export function ExchangeRatesCard({ card: { titulo = 'Dólar', resumen, datos } }: CardProps) {
  const best = findBestPrices(datos.por_tipo)
  const rates = recordsOf(datos.filas).filter(isExchangeRate)
  if (!best && !rates.length) return null
  const stale = asNumber(datos.desactualizadas) ?? 0
  return (
    <CardFrame icon={BanknotesIcon} title={titulo} description={resumen}>
      {best && (
        <SummaryTiles>
          <SummaryTile label="Comprar en" tone="ok" {...best.buy} />
          <SummaryTile label="Vender en" tone="accent" {...best.sell} />
        </SummaryTiles>
      )}
      {rates.length > 0 && (
        <ExpandableRows rows={rates} visibleCount={6}>
          {(shown) => <CardTable label={titulo} columns={COLUMNS} rows={shown.map(renderRateCells)} />}
        </ExpandableRows>
      )}
      {stale > 0 && (
        <CardNote>
          {stale === 1
            ? '1 sin actualizar hoy, no cuenta para el mejor precio.'
            : `${stale} sin actualizar hoy, no cuentan para el mejor precio.`}
        </CardNote>
      )}
    </CardFrame>
  )
}
