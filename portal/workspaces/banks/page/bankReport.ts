import { asNumber, isRecord } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { BankParameters, BanksData } from '#core/api/bankRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import { areRows, validateResponse } from '../../shared/validateResponse.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'banks'> {}
}

/** With the filters that it answers, so that it is never labelled by newer ones. */
export type BankReport = BanksData & { parameters: BankParameters }

/** An answer without its lists would read as "no accounts". */
export const isCompleteReport = (data: BanksData | undefined): data is BanksData =>
  isRecord(data) &&
  isRecord(data.periodo) &&
  [data.cuentas, data.totales, data.bancos, data.movimientos, data.dias, data.impuestos ?? []].every(areRows) &&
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

/** The server sends every account, whatever the filters. */
export const filteredAccounts = ({ cuentas, parameters: { banco, cuenta, moneda } }: BankReport) =>
  cuentas.filter(
    (account) =>
      (!banco || account.plataforma === banco) &&
      (!cuenta || account.key === cuenta) &&
      (!moneda || account.moneda === moneda),
  )

/** A charge names no currency: it has that of the filter, else of the first accounts, whatever the region or the pill. */
export const chargesCurrency = ({ totales, parameters }: BankReport) => parameters.moneda ?? totales[0]?.moneda

/** Those of the currency filter, else of the chosen pill, else the first. */
export const summaryTotals = ({ totales, parameters }: BankReport, pill: string | undefined) =>
  totales.find(({ moneda }) => moneda === (parameters.moneda ?? pill)) ?? totales[0]
