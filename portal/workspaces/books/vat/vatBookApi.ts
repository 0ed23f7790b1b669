import type { BookPeriod } from '#core/api/ledgerRecords.ts'
import { responseWith } from '#core/api/responseChecks.ts'
import type { Cents } from '#locale/money.ts'
import { createOperationalApi, path } from '../../shared/operationalApi.ts'

type Amounts = { netoGravadoCentavos: Cents | null; ivaCentavos: Cents | null; totalCentavos: Cents | null }

export type VatBookVoucher = Amounts & {
  /** The date, formatted by the server. */
  fecha: string
  tipoComprobante: number
  puntoVenta: number
  numero: number
  docNro: string
  razonSocial: string
}

export type VatBook = { cantidad: number; totales: Amounts; incompletos: number; comprobantes: VatBookVoucher[] }

/** The request contains no company: the server uses that of the session. */
export type VatBookRequest = BookPeriod & { tipo: 'ventas' | 'compras' }

const { get } = createOperationalApi(path`/ledger/iva-digital`)

export const fetchVatBook = ({ tipo, desde, hasta }: VatBookRequest, signal?: AbortSignal) =>
  get(
    path`?tipo=${tipo}&desde=${desde}&hasta=${hasta}`,
    responseWith<VatBook>({ totales: 'record', comprobantes: 'rows' }),
    {
      signal,
      fallback: 'No pudimos generar el Libro IVA Digital.',
    },
  )

export const vatBookFilePath = ({ tipo, desde, hasta }: VatBookRequest, format: 'cbte' | 'alicuotas' | 'csv') =>
  path`/ledger/iva-digital?tipo=${tipo}&desde=${desde}&hasta=${hasta}&formato=${format}`
