// What a company needs to issue invoices: its data at ARCA, and the server's access to ARCA on its behalf.
import type { Issuer, IssuerMode } from './setupRecords.ts'

/** The platform's own certificate for one of ARCA's environments. Companies authorize its CUIT to invoice for them. */
export type PlatformAuthorization = { available: boolean; certificateCuit?: string }

/** The texts of a certificate file and its key file. The key is sent once and not stored by the portal. */
export type CertificateAccess = { certificateCuit: string; certificate: string; privateKey: string }

export type CertificateRequest = { request: string; certificateCuit: string; mode: IssuerMode }

export type ArcaConnectionCheck = { ready: boolean; message: string; pointsOfSale?: number[]; checkedAt: string }

export type ArcaConnectionState = {
  provider?: PlatformAuthorization
  /** The result of the last connection check. */
  verification?: ArcaConnectionCheck
  certificate?: { certificateCuit: string; expiresAt: string }
  /** Whether the company has created a certificate request but has no certificate for it yet. */
  hasRequest?: boolean
}

/**
 * A code that ARCA grants in advance for half a month. `period` is `YYYYMM`, and `fortOrder` the half. `infoDue` is the
 * deadline for reporting the vouchers issued with the code, as a text to show.
 */
export type CaeaCode = { caea: string; period: string; fortOrder: 1 | 2; infoDue: string }

export type PointOfSale = { number: number; name: string }

export type CompanyPreview = {
  id: string
  /** May have more fields than these. All of them are sent back when the company is registered. */
  profile: Partial<Omit<Issuer, 'taxCondition'>> & { taxCondition?: Issuer['taxCondition'] | null; checkedAt?: string }
  pointsOfSale?: PointOfSale[]
  notice?: string
}

export type DiscoveredCompany = {
  cuit: string
  nombre?: string
  /** `lista`, `falta_delegar` or `falta_punto_de_venta`. Any other value means that ARCA returned no data. */
  estado: string
  pasos?: string[]
  error?: string
  /** If missing, the company cannot be chosen. */
  preview?: CompanyPreview
}
