import { asList } from '#base/values.ts'
import { replyWith } from '#core/api/answers.ts'
import { saveCsvFile } from '#kit/download.ts'
import { formatQuantity } from '../../shared/figures.ts'
import { createOperationalApi, path } from '../../shared/operationalApi.ts'
import { nameLines, readCatalog } from './readCatalog.ts'

export type CatalogImportResult = { creados: number; actualizados: number; errores?: unknown[] }

export const IMPORT_TEMPLATE =
  'sku;nombre;barcode;categoria;talle;color;moneda;costo;precio;stock_minimo;stock_inicial\r\n' +
  'REM-AZUL-M;Remera basica;7790040112349;Indumentaria;M;Azul;ARS;5000;12000;5;10\r\n'

export const downloadImportTemplate = () => saveCsvFile(IMPORT_TEMPLATE, 'modelo-importacion-stock.csv')

const { post } = createOperationalApi(path`/inventory`)

/** Sends the whole file in one request, and answers with what to tell the user. */
export async function importCatalogCsv(file: Blob): Promise<string> {
  const { rows, lostBarcodes, doubtfulLines } = readCatalog(new Uint8Array(await file.arrayBuffer()))
  const { creados, actualizados, errores } = await post(
    path`/productos/importar`,
    { filas: rows },
    replyWith<CatalogImportResult>({ creados: 'number', actualizados: 'number' }),
    { fallback: 'No pudimos importar el catálogo.' },
  )
  const refused = asList(errores).length
  return [
    `Importación lista: ${creados} creado(s), ${actualizados} actualizado(s)${refused ? ` (${refused} con error)` : ''}.`,
    lostBarcodes &&
      `Omitimos ${lostBarcodes} código(s) de barras que la planilla abrevió: guardá esa columna como texto.`,
    doubtfulLines.length &&
      `${nameLines(doubtfulLines)}: revisá las cantidades, porque ${formatQuantity(1000)} se toma como 1. Los miles van sin separador.`,
  ]
    .filter(Boolean)
    .join(' ')
}
