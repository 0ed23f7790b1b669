/*
 * Writes the bank movements that match a scope to a semicolon-separated file, stores it for the
 * session's user and returns its name and download path.
 */
import { randomUUID } from 'node:crypto'
import type { Download } from '#core/api/commonRecords.ts'
import { apiUrl, path } from '#core/api/path.ts'
import { formatCsv } from '#locale/csv.ts'
import { formatDate } from '#locale/formatDates.ts'
import { storeFile } from '../../files/storedFiles.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { findAccountsAndMovements } from './statement.ts'

/**
 * The order must match the cells that exportStatement puts in each row.
 */
const HEADINGS = ['Fecha', 'Empresa', 'Banco', 'Cuenta', 'Moneda', 'Descripción', 'Referencia', 'Importe', 'Saldo']

export function exportStatement(scope: Scope): Download {
  const { listed, lineOf, period } = findAccountsAndMovements(scope)
  // Uses matching and not rows, because rows holds a single page. The lines are in cents and keep
  // the order of the list on screen.
  const rows = listed.matching.map(lineOf).map((line) => {
    const texts = [line.empresa, line.banco, line.cuenta, line.moneda, line.descripcion, line.referencia]
    return [formatDate(line.fecha), ...texts, centsToUnits(line.importe), centsToUnits(line.saldo)]
  })
  const nombre = `Movimientos bancarios ${period.desde} a ${period.hasta}.csv`
  const content = new TextEncoder().encode(formatCsv([HEADINGS, ...rows], 'semicolon'))
  const { id } = storeFile(scope.demo, scope.session.user, randomUUID(), nombre, content)
  return { descarga: apiUrl(path`/exports/${id}`), nombre }
}
