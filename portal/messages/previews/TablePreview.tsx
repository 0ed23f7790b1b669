/*
 * Renders spreadsheet data in two sizes: a short card with the start of the first sheet, and a
 * full view in which each sheet has its own scrolling box. Both take the same sheet records, in
 * which `filas` holds the rows at hand and `total` can be larger. Both work out the column
 * alignments from a whole sheet first, then look up the class for header and cells by column
 * index, so these indexes must keep matching. A note under each sheet compares the rows at hand
 * with `total`. Nothing here keeps state or loads data.
 */
import type { TableSheet } from '#core/api/fileRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { repeat } from '#kit/loading/skeletonShapes.tsx'
import { useLanguage } from '#locale/language.ts'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'
import { ScrollBox } from '../cards/parts/CardTable.tsx'
import { extensionLabel } from '../files/fileIcons.ts'
import { rowsText, shownOfText } from '../files/fileView.ts'
import { areNumeric } from '../markdown/formatNumbersPlugin.ts'
import { Badge, SheetStrip, TextPlaceholder } from './paper.tsx'

/**
 * Applies to the inline card only. A sheet with fewer rows passes through uncut, and `TableView`
 * has no such limit.
 */
const MAX_INLINE_ROWS = 9
/**
 * The inline table has a fixed layout, so the columns share the card's width evenly beside the
 * narrow # column. A higher limit leaves less room for each column, and longer cells are
 * truncated.
 */
const MAX_INLINE_COLUMNS = 6

/**
 * Gives one entry per column, in the order of `columnas`: a column is aligned right if
 * `areNumeric` accepts its cells from all rows of `filas`. A row that is shorter than `columnas`
 * counts as '' in the absent cells, so the check gets one string per row. If only the second of
 * three columns is numeric, the result is [undefined, 'text-right', undefined].
 */
const columnAlignments = ({ columnas, filas }: TableSheet) =>
  columnas.map((_, index) => (areNumeric(filas.map((row) => row[index] ?? '')) ? 'text-right' : undefined))

function ShownRowsNote({ sheet: { filas, total }, className }: { sheet: TableSheet; className?: string }) {
  const language = useLanguage()
  // With 200 rows in `filas` and a `total` of 1500, the note appears with both numbers. With 40 of
  // 40 it renders nothing, and the same holds for an empty sheet, where both are 0.
  if (total <= filas.length) return null
  return (
    <p className={classNames('text-caption text-muted', className)}>{shownOfText(filas.length, total, language)}</p>
  )
}

/** Shows the first rows and columns of the first sheet. */
export function TablePreview({ hojas, formato, nombre }: { hojas: TableSheet[]; formato?: string; nombre: string }) {
  const t = useTexts(filesTexts)
  // Without any sheet, an empty one named after the file takes its place. The strip then still has
  // a title and a row count, the body shows gray bars because there are no rows, and the note
  // stays away.
  const sheet = hojas[0] ?? { nombre, columnas: [], filas: [], total: 0 }
  // The cut starts at column 0, so an index into `columns` is also valid for `aligned` and for the
  // cells of each row.
  const columns = sheet.columnas.slice(0, MAX_INLINE_COLUMNS)
  const rows = sheet.filas.slice(0, MAX_INLINE_ROWS)
  // Uses the whole sheet, not the cut rows: text in row 30 of a column keeps that column
  // left-aligned, even if its visible cells are all numbers.
  const aligned = columnAlignments(sheet)
  return (
    <div className="paper">
      <SheetStrip>
        <span className="truncate font-semibold uppercase tracking-wide">{sheet.nombre || nombre}</span>
        <Badge>{extensionLabel(nombre, formato)}</Badge>
        {hojas.length > 1 && <Badge className="bg-white">{t('files.sheets', { n: hojas.length })}</Badge>}
        <span className="figures ml-auto shrink-0">{rowsText(sheet.total, t.language)}</span>
      </SheetStrip>
      {rows.length === 0 ? (
        <div className="space-y-4 p-4">
          {repeat(5, () => (
            <TextPlaceholder />
          ))}
        </div>
      ) : (
        <table className="figures w-full table-fixed text-left text-note **:[th,td]:h-7.5 **:[th,td]:truncate **:[th,td]:pr-3">
          <thead className="border-b">
            <tr>
              <th className="w-11 pl-4 font-normal text-muted">#</th>
              {columns.map((column, index) => (
                <th key={index} className={classNames('font-semibold', aligned[index])}>
                  {column}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {rows.map((row, number) => (
              <tr key={number} className="even:bg-(--paper-green-faint)">
                <td className="pl-4 text-muted">{number + 1}</td>
                {columns.map((_, index) => (
                  <td key={index} className={aligned[index]}>
                    {row[index]}
                  </td>
                ))}
              </tr>
            ))}
          </tbody>
        </table>
      )}
      <ShownRowsNote sheet={sheet} className="border-t px-4 py-2" />
    </div>
  )
}

/** Shows all sheets, with all rows that the server has sent. Use `compact` in a side panel. */
export function TableView({ hojas, compact }: { hojas: TableSheet[]; compact?: boolean }) {
  // Header and body cells share these classes, so both are cut at the same width. The full text of
  // a cut cell remains available in its `title`.
  const cell = classNames('truncate px-3 py-1.5', compact ? 'max-w-55' : 'max-w-65')
  // One list of classes per sheet, in the order of `hojas`, so the table reads it by sheet index
  // and then by column index.
  const aligned = hojas.map(columnAlignments)
  return (
    <div className="space-y-4">
      {hojas.map((sheet, sheetIndex) => (
        <div key={sheetIndex} className="space-y-1.5">
          {hojas.length > 1 && <p className="font-semibold text-note">{sheet.nombre}</p>}
          <ScrollBox
            label={sheet.nombre}
            className={classNames('rounded-control border bg-surface', compact ? 'max-h-64' : 'max-h-[62vh]')}
          >
            <table className={classNames('figures w-full text-left', compact ? 'text-caption' : 'text-compact')}>
              <thead className="sticky top-0 bg-soft">
                <tr>
                  {sheet.columnas.map((column, index) => (
                    <th
                      key={index}
                      title={column}
                      className={classNames(cell, 'font-semibold', aligned[sheetIndex]?.[index])}
                    >
                      {column}
                    </th>
                  ))}
                </tr>
              </thead>
              <tbody>
                {sheet.filas.map((row, number) => (
                  <tr key={number} className="even:bg-soft/50">
                    {sheet.columnas.map((_, index) => (
                      <td key={index} title={row[index]} className={classNames(cell, aligned[sheetIndex]?.[index])}>
                        {row[index]}
                      </td>
                    ))}
                  </tr>
                ))}
              </tbody>
            </table>
          </ScrollBox>
          <ShownRowsNote sheet={sheet} />
        </div>
      ))}
    </div>
  )
}
