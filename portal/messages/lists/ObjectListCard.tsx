import { asNumber } from '#base/values.ts'
import { TableCellsIcon } from '#locale/brivokUiIcons.ts'
import type { CardProps } from '../cards/parseCard.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { CardNote } from '../cards/parts/CardNote.tsx'
import { CardTable } from '../cards/parts/CardTable.tsx'
import { recordsOf, trimmedText } from '../cards/parts/cardValues.ts'
import { createCardTranslator } from '../cards/parts/createCardTranslator.ts'
import { ExpandableRows } from '../cards/parts/ExpandableRows.tsx'
import { isMoneyColumn, objectCellText, parseColumns } from './objectCells.ts'

export function ObjectListCard({ card: { datos }, l }: CardProps) {
  const t = createCardTranslator(l)
  const columns = parseColumns(datos.campos_vista)
  if (!columns.length) return null
  const rows = recordsOf(datos.filas_vista)
  const n = rows.length
  const total = asNumber(datos.total_filas) ?? n
  const title = trimmedText(datos.objeto) || t('card.rows')
  const heads = columns.map((column) => ({
    name: column.nombre,
    figure:
      isMoneyColumn(column) || (column.tipo !== 'si_no' && rows.some((row) => typeof row[column.clave] === 'number')),
  }))
  return (
    <CardFrame icon={TableCellsIcon} title={title} description={t.count('card.results', total)}>
      {n === 0 && <CardNote>{t('card.no_results')}</CardNote>}
      {n > 0 && columns.length > 2 && <p className="@xl:hidden text-muted text-note">{t('card.scroll_hint')}</p>}
      {n > 0 && (
        <ExpandableRows
          rows={rows}
          visibleCount={5}
          moreLabel={t('card.all_loaded', { n })}
          note={total > n && t('card.showing', { n, total })}
        >
          {(shown) => (
            <CardTable
              label={title}
              columns={heads}
              rows={shown.map((row) => columns.map((column) => objectCellText(row[column.clave], column, l)))}
            />
          )}
        </ExpandableRows>
      )}
    </CardFrame>
  )
}
