// Answers "Usar en el chat" in the gallery of learned formats: delivers the complete file. The gallery shows only its
// first rows.
import type { FormatPreview } from '#core/api/knowledgeRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { memoriesOf, withoutArchived } from '../../areas/memory/records.ts'
import { deliverFile } from '../../files/deliverFile.ts'
import { writePdfReport } from '../../files/write/pdfReport.ts'
import { writeWorkbook } from '../../files/write/workbook.ts'
import { scopeOf } from '../../routes/scopeOf.ts'
import { pluralize, resultWithSource } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

/**
 * The name lands in the first group for Spanish and in the second for English. The same pattern
 * selects the script and extracts the name, so the two can't disagree.
 */
const REQUEST = /\b(?:usa el|use o) formato ([\w-]+)|\buse the ([\w-]+) layout/
/**
 * Gives at least two decimals with Argentine separators: 12500.5 becomes 12.500,50.
 */
const AMOUNT = new Intl.NumberFormat('es-AR', { minimumFractionDigits: 2 })

/**
 * Anchored at both ends, so only a cell that is entirely a day is converted; text that contains
 * one stays as it is.
 */
const DAY = /^(\d\d)\/(\d\d)\/(\d{4})$/

/** Returns a spreadsheet. Numbers are formatted as amounts, and days as dates that can be sorted. */
function createWorkbook(title: string, { columnas, filas }: FormatPreview) {
  // Judges a column by its first row alone, so later rows should hold the same kind of value. With
  // no rows at all, each column counts as text.
  function kindOf(value: unknown) {
    if (typeof value === 'number') return 'cents'
    return DAY.test(`${value}`) ? 'day' : 'text'
  }
  // Amounts are passed on as whole cents. Rounding is needed because 19.99 times 100 gives
  // slightly less than 1999 in floating point. Days are rewritten with the year first, so
  // 05/03/2024 becomes 2024-03-05.
  return writeWorkbook([
    {
      name: title,
      title,
      columns: columnas.map((heading, index) => [heading, index ? 18 : 30, kindOf(filas[0]?.[index])]),
      rows: filas.map((row) =>
        row.map((value) => (typeof value === 'number' ? Math.round(value * 100) : `${value}`.replace(DAY, '$3-$2-$1'))),
      ),
    },
  ])
}

/** Returns a PDF. The first column has names, and the columns at the right have amounts. */
function createPdf(title: string, subtitle: string, { columnas, filas }: FormatPreview) {
  // Amount columns are placed from the right: with four columns the positions are 56, 299, 419 and
  // 539. The last one always ends at 539, and each extra column moves the first amount 120 further
  // left.
  return writePdfReport({
    title,
    subtitle,
    columns: columnas.map((heading, index) =>
      index ? [heading, 539 - 120 * (columnas.length - 1 - index), 'end'] : [heading, 56],
    ),
    rows: filas.map((row) => row.map((value) => (typeof value === 'number' ? AMOUNT.format(value) : `${value}`))),
    withoutTotal: true,
  })
}

function* deliverInFormat(context: ScriptContext): Steps {
  const { demo, session, request, words, today } = context
  // Only one of the two groups is filled, so the first non-empty one is the name.
  const name = REQUEST.exec(words)?.slice(1).find(Boolean)
  const { own, company } = memoriesOf(demo, session)
  // The user's own formats come first and win over a company format with the same name. Archived
  // ones can't be found.
  const format = withoutArchived([...own.formats, ...company.formats]).find(({ nombre }) => nombre === name)
  // Covers both a missing format and a disabled one. The answer ends here, before any data is read
  // or a run is counted.
  if (!format?.activo) {
    const reason = format
      ? `La plantilla **${format.descripcion}** está desactivada.`
      : `No tengo una plantilla «${name}».`
    yield say(`${reason} Tus plantillas están en Configuración → Memoria y formatos.`)
    return
  }
  const { descripcion, formato, version } = format
  // The table is computed now, for the requested company if there is one, and with the version
  // stored in the format.
  const table = format.table(scopeOf(demo, session, request.sociedad ? { sociedad: request.sociedad } : {}), version)
  const day = `al ${formatDate(today)}`
  yield toolCall('consultar_facturacion', { formato: name }, resultWithSource('Facturación', table.filas))
  yield* deliverFile(context, {
    name: `${descripcion}.${formato}`,
    ...(formato === 'pdf'
      ? { content: createPdf(descripcion, `${session.organization.name} · ${day}`, table) }
      : { content: createWorkbook(descripcion, table), sheets: [{ nombre: descripcion, filas: table.filas.length }] }),
  })
  // Updated only after the file's steps have finished, so an answer that stops earlier isn't
  // counted as a run.
  format.ejecuciones += 1
  format.idle = undefined
  yield say(`Armé **${descripcion}** como siempre, con los datos ${day}: ${pluralize(table.filas.length, 'fila')}.`)
}

export default [
  {
    when: REQUEST,
    example: 'usá el formato facturas-vencidas',
    priority: 20,
    needs: ['ver_facturacion', 'exportar'],
    steps: deliverInFormat,
  },
] satisfies Script[]
