// Creates the clipboard text and the CSV files. Only the header of the list is translated, since other programs read
// the rest.
import { joinWithDots } from '#base/text.ts'
import type { CheckDetailRecord, CheckRecord } from '#core/api/checkRecords.ts'
import type { CsvCell } from '#locale/csv.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, MISSING } from '#locale/formatNumbers.ts'
import { type CsvFile, createCsvFileName, formatDecimalCell } from '#workspaces/shared/analytics/record/exports.ts'
import { type CheckTexts, directionLabel, numberOrIdOfCheck } from '../checkLabels.ts'

const formatYesOrNo = (yes: boolean) => (yes ? 'SI' : 'NO')

/**
 * Builds one line per field and drops the empty ones at the end. Type, dates and amount always
 * keep their line, because their value becomes a dash when missing.
 */
export function formatCheckForClipboard(check: CheckDetailRecord, t: CheckTexts): string {
  // An empty value is returned as it is, for the filter to remove, and takes its aside with it: a
  // payee's document without a payee's name is not copied. With both, the result reads 'Emisor:
  // Taller Sur, S.A. (30-2)'.
  const line = (label: string, value: string | null, aside?: string | false | null) =>
    value && `${label}: ${value}${aside ? ` (${aside})` : ''}`
  // The term is compared with null, so a term of 0 days still appears as '(0d)'.
  return [
    joinWithDots(check.banco_nombre, numberOrIdOfCheck(check)),
    line(t('chk.direction'), check.direccion && directionLabel(check.direccion, t)),
    line(t('chk.status'), check.estado_raw, check.conciliado && t('chk.reconciled')),
    line(t('chk.type'), check.tipo || MISSING),
    line(t('chk.maturity'), formatDate(check.fecha)),
    line(t('chk.issue'), formatDate(check.fecha_emision), check.plazo_dias != null && `${check.plazo_dias}d`),
    line(t('chk.amount'), formatMoney(check.importe)),
    line(t('chk.payee'), check.emitido_a, check.emitido_a_doc),
    line(t('chk.issuer'), check.emisor_razon_social, check.emisor_cuit),
    line('CMC7', check.cmc7),
    line(t('chk.concept'), check.concepto),
  ]
    .filter(Boolean)
    .join('\n')
}

/**
 * Returns a header line and one line of values. Both come from the same object, so they cannot get
 * out of step, and the order of its keys is the order of the columns.
 */
export function createCheckCsv(check: CheckDetailRecord): CsvFile {
  // Dates stay as received, such as 2026-07-18, and are not formatted for reading. The reason for
  // the payment is used only if there is no concept; when both exist, the file has only the
  // concept.
  const cells = {
    Banco: check.banco_nombre,
    Banco_Emisor: check.banco_emisor,
    Numero: numberOrIdOfCheck(check),
    Tipo: check.tipo,
    Direccion: check.direccion,
    Estado: check.estado_raw,
    Conciliado: formatYesOrNo(check.conciliado),
    Vencimiento: check.fecha,
    Emision: check.fecha_emision,
    Plazo_Dias: check.plazo_dias,
    Deposito: check.fecha_deposito,
    Importe: formatDecimalCell(check.importe),
    Beneficiario: check.emitido_a,
    Beneficiario_Doc: check.emitido_a_doc,
    Emisor: check.emisor_razon_social,
    Emisor_CUIT: check.emisor_cuit,
    Cuenta: check.emisor_cuenta,
    CBU: check.emisor_cbu,
    CMC7: check.cmc7,
    Concepto: check.concepto || check.motivo_pago,
    Observaciones: check.observaciones,
  }
  // The number may contain characters unfit for a file name: '12/34 5' becomes cheque_12_34_5.csv.
  return {
    name: createCsvFileName('cheque', numberOrIdOfCheck(check)),
    lines: [Object.keys(cells), Object.values(cells)],
  }
}

/**
 * Writes the checks in the order given. Values such as 'recibido' and 'SI' stay in Spanish even if
 * `t` is English.
 */
export function createCheckListCsv(checks: readonly CheckRecord[], today: string | undefined, t: CheckTexts): CsvFile {
  // Each heading is paired with the function that fills its cell, so a column is added, moved or
  // removed as one entry. The issuer comes from `emisor`, and the concept has no fallback, because
  // `emisor_razon_social` and `motivo_pago` belong to the detail record.
  const columns: Array<[head: string, cell: (check: CheckRecord) => CsvCell]> = [
    [t('chk.maturity'), (check) => check.fecha],
    [t('chk.issue'), (check) => check.fecha_emision],
    [t('chk.file_term'), (check) => check.plazo_dias],
    [t('chk.entity'), (check) => check.banco_nombre],
    [t('chk.file_number'), numberOrIdOfCheck],
    [t('chk.type'), (check) => check.tipo],
    [t('chk.direction'), (check) => check.direccion],
    [t('chk.status'), (check) => check.estado_raw],
    [t('chk.reconciled'), (check) => formatYesOrNo(check.conciliado)],
    [t('chk.payee'), (check) => check.emitido_a],
    [t('chk.file_payee_id'), (check) => check.emitido_a_doc],
    [t('chk.issuer'), (check) => check.emisor],
    [t('chk.file_issuer_id'), (check) => check.emisor_cuit],
    [t('chk.concept'), (check) => check.concepto],
    [t('chk.amount'), (check) => formatDecimalCell(check.importe)],
  ]
  // Without checks, the file still has its header line.
  return {
    name: createCsvFileName('cheques', today),
    lines: [columns.map(([head]) => head), ...checks.map((check) => columns.map(([, cell]) => cell(check)))],
  }
}
