import { asNumber, isRecord } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { BankParameters, BanksData } from '#core/api/bankRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import { isRecordList, validateResponse } from '../../shared/validateResponse.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'banks'> {}
}

/**
 * The bank data and the filters with which it was requested. Labels must use these filters, because the user may have
 * chosen others since.
 */
export type BankReport = BanksData & { parameters: BankParameters }

/** Returns whether the response is complete. Without its lists, the page would say that there are no accounts. */
export const isCompleteReport = (data: BanksData | undefined): data is BanksData =>
  isRecord(data) &&
  isRecord(data.periodo) &&
  [data.cuentas, data.totales, data.bancos, data.movimientos, data.dias, data.impuestos ?? []].every(isRecordList) &&
  [data.cantidad, data.paginas].every((count) => asNumber(count) !== undefined)

export async function fetchBankReport(
  parameters: BankParameters,
  pagina: number,
  signal?: AbortSignal,
): Promise<BankReport> {
  return {
    ...(await validateResponse(apiClient.banks({ ...parameters, pagina }, signal), isCompleteReport)),
    parameters,
  }
}

export const bankName = (report: BanksData | undefined, code: string) =>
  report?.bancos.find(({ plataforma }) => plataforma === code)?.nombre ?? code

export const accountName = (report: BanksData | undefined, account: string) =>
  report?.cuentas.find(({ key }) => key === account)?.cuenta ?? account

/** Returns the accounts that match the filters. The server always sends all accounts. */
export const filteredAccounts = ({ cuentas, parameters: { banco, cuenta, moneda } }: BankReport) =>
  cuentas.filter(
    (account) =>
      (!banco || account.plataforma === banco) &&
      (!cuenta || account.key === cuenta) &&
      (!moneda || account.moneda === moneda),
  )

/**
 * Returns the currency of the bank charges, whose records contain none: the filtered currency or, without a filter, the
 * currency of the first totals. The currency chosen above the summary does not apply to them.
 */
export const currencyOfCharges = ({ totales, parameters }: BankReport) => parameters.moneda ?? totales[0]?.moneda

/**
 * Returns the totals of one currency for the summary. The currency filter decides, then the currency chosen above the
 * summary, then the server's order.
 */
export const selectSummaryTotals = ({ totales, parameters }: BankReport, chosenCurrency: string | undefined) =>
  totales.find(({ moneda }) => moneda === (parameters.moneda ?? chosenCurrency)) ?? totales[0]
