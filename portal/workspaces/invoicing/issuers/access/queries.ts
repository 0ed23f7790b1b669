import { useQuery } from '@tanstack/react-query'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { Issuer, IssuerMode } from '#core/api/invoicing/setupRecords.ts'

export const usePlatformAuthorization = (mode: IssuerMode) =>
  useQuery({ queryKey: ['invoicing', 'provider', mode], queryFn: () => invoicingApi.provider(mode) })

/** The key contains all values that ARCA has checked. If one of them changes, a new check is needed. */
export const useArcaConnectionState = ({ id, mode, pointOfSale, cuit }: Issuer, enabled: boolean) =>
  useQuery({
    queryKey: ['invoicing', 'connection', id, mode, pointOfSale, cuit],
    queryFn: () => invoicingApi.connection(id),
    enabled,
  })
