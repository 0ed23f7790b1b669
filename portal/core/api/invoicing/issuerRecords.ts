// How a company comes to invoice: what ARCA knows of it, and how the server reaches ARCA in its name.
import type { Issuer, IssuerMode } from './setupRecords.ts'

/** The platform's own certificate in one environment. Its CUIT is the one that companies authorise. */
export type PlatformAuthorization = { available: boolean; certificateCuit?: string }

/** The texts of two files. The key is sent once and kept nowhere. */
export type CertificateAccess = { certificateCuit: string; certificate: string; privateKey: string }

export type CertificateRequest = { request: string; certificateCuit: string; mode: IssuerMode }

export type Verification = { ready: boolean; message: string; pointsOfSale?: number[]; checkedAt: string }

export type ArcaConnectionState = {
  provider?: PlatformAuthorization
  /** Of the last check. */
  verification?: Verification
  certificate?: { certificateCuit: string; expiresAt: string }
  /** A signing request awaits its certificate. */
  hasRequest?: boolean
}

/** An authorisation granted ahead for half a month. `period` is `YYYYMM`; `infoDue` is shown as it comes. */
export type CaeaCode = { caea: string; period: string; fortOrder: 1 | 2; infoDue: string }

export type PointOfSale = { number: number; name: string }

export type CompanyPreview = {
  id: string
  /** It may hold more than this, and all of it goes back with the registration. */
  profile: Partial<Omit<Issuer, 'taxCondition'>> & { taxCondition?: Issuer['taxCondition'] | null; checkedAt?: string }
  pointsOfSale?: PointOfSale[]
  notice?: string
}

export type DiscoveredCompany = {
  cuit: string
  nombre?: string
  /** `lista`, `falta_delegar` or `falta_punto_de_venta`; any other word means that ARCA gave no data. */
  estado: string
  pasos?: string[]
  error?: string
  /** Without it the company cannot be chosen. */
  preview?: CompanyPreview
}
