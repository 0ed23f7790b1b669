import { foldForSearch } from '#base/text.ts'
import type { ImportTable, SentRate } from '#core/api/objectRecords.ts'

const VALUE_WORDS = /valor|value|venta|cotiz/
const OTHER_COLUMN_WORDS = /moneda|divisa|moeda|currency|tipo|type|fuente|fonte|source/
const CURRENCY_WORDS: Record<string, RegExp> = { USD: /usd|dolar/, EUR: /eur/, BRL: /brl|real/ }

/**
 * Converts the rows of a file to exchange rates. Returns undefined if there is no column for the date or the value.
 * Other missing columns get their value from `defaults`.
 */
export function parseRates({ encabezados, filas }: ImportTable, defaults: Omit<SentRate, 'fecha' | 'valor'>) {
  const columns = [...encabezados.map(foldForSearch).entries()]
  // Begin with the columns of the chosen currency. A bank's list can have columns for several currencies.
  const ofCurrency = columns.filter(([, header]) => CURRENCY_WORDS[String(defaults.moneda)]?.test(header))
  const freeColumns = new Map([...ofCurrency, ...columns])
  /**
   * Finds the column whose header contains one of the words, and returns a function that reads it. Each column is used
   * only once, so that "Fecha de cotización" is the date, and not also the rate.
   */
  function takeColumn(words: RegExp, unless?: RegExp) {
    const [column] = [...freeColumns].find(([, header]) => words.test(header) && !unless?.test(header)) ?? []
    if (column === undefined) return undefined
    freeColumns.delete(column)
    return (row: ImportTable['filas'][number]) => row[column] ?? null
  }
  // An earlier column may be called "Updated" or "Data source".
  const fecha = takeColumn(/fecha/) ?? takeColumn(/data|date/, /updated|source/)
  // Prefer the selling rate. Files from banks also have the buying rate, in an earlier column.
  const valor =
    takeColumn(/venta|vendedor/, OTHER_COLUMN_WORDS) ??
    takeColumn(VALUE_WORDS, OTHER_COLUMN_WORDS) ??
    takeColumn(VALUE_WORDS)
  if (!fecha || !valor) return undefined
  const moneda = takeColumn(/moneda|divisa|moeda|currency/)
  const tipo = takeColumn(/tipo|type/)
  const fuente = takeColumn(/fuente|fonte|source/)
  return filas.map(
    (row): SentRate => ({
      fecha: fecha(row),
      valor: valor(row),
      moneda: moneda ? moneda(row) : defaults.moneda,
      tipo: tipo ? tipo(row) : defaults.tipo,
      fuente: fuente ? fuente(row) : defaults.fuente,
    }),
  )
}
