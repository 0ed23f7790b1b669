/*
 * Summarises a set of records in three tiles: their number, the gross total and the net total. The
 * number decides whether there is a card at all. The totals are taken as given, and each is marked
 * as partial on its own, apart from the warning for the whole result.
 */
import { joinWithDots } from '#base/text.ts'
import { asNumber, asRecord } from '#base/values.ts'
import { ChartBarIcon } from '#locale/brivokUiIcons.ts'
import type { CardProps } from '../cards/parseCard.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { CardNote, CardWarning } from '../cards/parts/CardNote.tsx'
import { formatAmount, nonBlankTexts } from '../cards/parts/cardValues.ts'
import { createCardTranslator } from '../cards/parts/createCardTranslator.ts'
import { SummaryTile, SummaryTiles } from '../cards/parts/SummaryTile.tsx'

export function RecordsSummaryCard({ card: { datos }, l }: CardProps) {
  const t = createCardTranslator(l)
  const count = asNumber(datos.cantidad)
  // Compares with undefined because a count of 0 is still shown, for example together with the
  // note that there are no records.
  if (count === undefined) return null
  const { plataformas, desde, hasta } = asRecord(datos.procedencia)
  // Takes the number of records that lack an amount. With 3 for gross and 0 for net, only the
  // gross tile is marked; a missing number counts like 0.
  const partial = (lacking: unknown) => (asNumber(lacking) ? t('card.partial') : undefined)
  return (
    <CardFrame
      icon={ChartBarIcon}
      title={t('card.activity')}
      description={joinWithDots(nonBlankTexts(plataformas).join(', '), t.period(desde, hasta))}
    >
      <SummaryTiles columns={3}>
        <SummaryTile label={t('card.records')} value={t.number(count)} />
        <SummaryTile
          label={t('card.gross')}
          value={formatAmount(datos.total_bruto)}
          detail={partial(datos.registros_sin_bruto)}
        />
        <SummaryTile
          label={t('card.net')}
          value={formatAmount(datos.total_neto)}
          detail={partial(datos.registros_sin_neto)}
        />
      </SummaryTiles>
      {datos.parcial === true && <CardWarning>{t('card.partial_records')}</CardWarning>}
      {datos.sin_datos_en_ese_rango === true && <CardNote>{t('card.no_records')}</CardNote>}
    </CardFrame>
  )
}
