import { useQuery } from '@tanstack/react-query'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { Issuer, IssuerMode } from '#core/api/invoicing/setupRecords.ts'

export const usePlatformAuthorization = (mode: IssuerMode) =>
  useQuery({ queryKey: ['invoicing', 'provider', mode], queryFn: () => invoicingApi.provider(mode) })

/** The query key contains everything for which a check by ARCA is valid: environment, point of sale and CUIT. */
export const useConnectionState = ({ id, mode, pointOfSale, cuit }: Issuer, enabled: boolean) =>
  useQuery({
    queryKey: ['invoicing', 'connection', id, mode, pointOfSale, cuit],
    queryFn: () => invoicingApi.connection(id),
    enabled,
  })
