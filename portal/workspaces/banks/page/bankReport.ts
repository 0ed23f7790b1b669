import { asNumber, isRecord } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { BankParameters, BanksData } from '#core/api/bankRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import { isRecordList, validateResponse } from '../../shared/validateResponse.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'banks'> {}
}

/** The data together with the filters of its request, so that labels never name filters chosen since. */
export type BankReport = BanksData & { parameters: BankParameters }

/** Returns whether the response is complete. Without its lists, the page would say that there are no accounts. */
export const isCompleteReport = (data: BanksData | undefined): data is BanksData =>
  isRecord(data) &&
  isRecord(data.periodo) &&
  [data.cuentas, data.totales, data.bancos, data.movimientos, data.dias, data.impuestos ?? []].every(isRecordList) &&
  [data.cantidad, data.paginas].every((count) => asNumber(count) !== undefined)

export async function fetchReport(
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
 * Returns the currency of the bank charges, since their records contain none: that of the filter, or else that of the
 * first totals. It does not depend on the user's region, nor on the currency chosen for the summary.
 */
export const currencyOfCharges = ({ totales, parameters }: BankReport) => parameters.moneda ?? totales[0]?.moneda

/**
 * Returns the totals in the currency of the filter. Without that filter, returns those in the currency chosen above the
 * summary, or else the first ones.
 */
export const selectSummaryTotals = ({ totales, parameters }: BankReport, chosenCurrency: string | undefined) =>
  totales.find(({ moneda }) => moneda === (parameters.moneda ?? chosenCurrency)) ?? totales[0]
