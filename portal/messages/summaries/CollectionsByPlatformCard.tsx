/*
 * Lists the collections of each platform under two tiles with the net and gross totals. The
 * platform rows and the names without data both pass through `platformsOf`, while the totals come
 * straight from `datos` and are not added up from the rows. A partial result is marked at two
 * levels: on the row of the platform concerned, and in a warning about the totals.
 */
import { joinWithDots } from '#base/text.ts'
import { asNumber } from '#base/values.ts'
import { BanknotesIcon } from '#locale/brivokUiIcons.ts'
import type { CardProps } from '../cards/parseCard.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { CardNote, CardWarning } from '../cards/parts/CardNote.tsx'
import { CardRow, CardRows } from '../cards/parts/CardRows.tsx'
import { formatAmount, recordsOf, trimmedText } from '../cards/parts/cardValues.ts'
import { createCardTranslator } from '../cards/parts/createCardTranslator.ts'
import { SummaryTile, SummaryTiles } from '../cards/parts/SummaryTile.tsx'

/**
 * Drops entries whose `plataforma` is blank, since the name is the title of a row or the text of a
 * note.
 */
const platformsOf = (list: unknown) => recordsOf(list).filter(({ plataforma }) => trimmedText(plataforma))

export function CollectionsByPlatformCard({ card: { datos }, l }: CardProps) {
  const t = createCardTranslator(l)
  const lines = platformsOf(datos.plataformas)
  // Without a named platform nothing is shown, even if `datos` contains totals or platforms
  // without data.
  if (!lines.length) return null
  const withoutData = platformsOf(datos.sin_datos_en_ese_periodo).map(({ plataforma, ultimo_dato }) => {
    const [name, day] = [trimmedText(plataforma), t.day(ultimo_dato)]
    return day ? t('card.latest', { name, day }) : name
  })
  return (
    <CardFrame icon={BanknotesIcon} title={t('card.collections')} description={t.period(datos.desde, datos.hasta)}>
      <SummaryTiles>
        <SummaryTile outcome label={t('card.total_net')} value={formatAmount(datos.total_neto)} />
        <SummaryTile label={t('card.total_gross')} value={formatAmount(datos.total_bruto)} />
      </SummaryTiles>
      <CardRows className="py-1">
        {lines.map((line, index) => {
          // Both amounts may be undefined, but 0 is a real amount, hence `??` and the comparisons
          // with undefined below. With net 900 and gross 1000, the figure is 900 and the gross
          // 1000 stands under it. With only gross 1000, the figure is 1000, marked as gross.
          const [net, gross] = [asNumber(line.neto), asNumber(line.bruto)]
          return (
            <CardRow
              key={index}
              title={trimmedText(line.plataforma)}
              facts={joinWithDots(
                t.count('card.settlements', asNumber(line.cantidad) ?? 0),
                line.parcial === true && t('card.incomplete'),
              )}
              figure={formatAmount(net ?? gross)}
              underFigure={
                gross !== undefined &&
                // If the net amount is missing, the figure shows the gross amount.
                (net === undefined ? t('card.is_gross') : t('card.gross_of', { amount: formatAmount(gross) }))
              }
            />
          )
        })}
      </CardRows>
      {withoutData.length > 0 && <CardNote>{t('card.without_data', { names: withoutData.join(', ') })}</CardNote>}
      {datos.parcial === true && <CardWarning>{t('card.partial_totals')}</CardWarning>}
    </CardFrame>
  )
}
