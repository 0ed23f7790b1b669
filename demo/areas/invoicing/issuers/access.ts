// Simulates a company's access to ARCA. Any file with a PEM header is accepted, and keys are not stored.
import { asText } from '#base/values.ts'
import type {
  ArcaConnectionCheck,
  ArcaConnectionState,
  CaeaCode,
  PlatformAuthorization,
} from '#core/api/invoicing/issuerRecords.ts'
import type { IssuerMode } from '#core/api/invoicing/setupRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { formatPointOfSale } from '#workspaces/invoicing/invoice/vouchers.ts'
import type { Issuer } from '../../../company/trade/records.ts'
import { type Demo, rejectRequest, statePerOwner } from '../../../demo.ts'
import { issuerView } from '../views.ts'

const CERTIFICATE_DAYS = 730
const SAMPLE_PLATFORM_CUIT = '30716543214'

/** The CUIT of the platform's certificate in each environment. An empty installation starts without one. */
export const platformCuitsOf = statePerOwner(
  (demo: Demo): Partial<Record<IssuerMode, string>> =>
    demo.users.some(({ organization }) => organization.sample)
      ? { production: SAMPLE_PLATFORM_CUIT, homologation: SAMPLE_PLATFORM_CUIT }
      : {},
)

export function platformAuthorization(demo: Demo, mode: IssuerMode): PlatformAuthorization {
  const certificateCuit = platformCuitsOf(demo, demo)[mode]
  return { available: Boolean(certificateCuit), certificateCuit }
}

type ArcaAccess = Pick<ArcaConnectionState, 'certificate' | 'verification'> & {
  /** The CUIT of the signing request that waits for its certificate. */
  requestCuit?: string
  /** The points of sale that ARCA lists. If there are none, a check assumes that the issuer's point of sale exists. */
  pointsOfSale: number[]
  codes: CaeaCode[]
}

function simulateAccessCheck(issuer: Issuer, listed: number[], demo: Demo): ArcaConnectionCheck {
  const pointsOfSale = listed.length ? listed : [issuer.pointOfSale]
  const ready = pointsOfSale.includes(issuer.pointOfSale)
  const next = issuerView(issuer).enabled ? '' : ' Para facturar, falta habilitar la emisión.'
  const message = ready
    ? `ARCA aceptó el acceso y el punto de venta.${next}`
    : `El punto de venta ${formatPointOfSale(issuer.pointOfSale)} no está habilitado en ARCA. Cambialo en los datos de la empresa.`
  return { ready, message, pointsOfSale, checkedAt: demo.timestamp() }
}

export const arcaAccessOf = statePerOwner(
  (issuer: Issuer, demo): ArcaAccess => ({
    pointsOfSale: [],
    codes: [],
    verification: issuerView(issuer).connected ? simulateAccessCheck(issuer, [], demo) : undefined,
  }),
)

/** Stores the result of a check. Without a result, the access has to be checked again. */
export function storeAccessCheck(demo: Demo, issuer: Issuer, verification?: ArcaConnectionCheck) {
  arcaAccessOf(issuer, demo).verification = verification
  issuer.details = { ...issuer.details, connected: Boolean(verification?.ready) }
}

export function verifyArcaAccess(demo: Demo, issuer: Issuer) {
  storeAccessCheck(demo, issuer, simulateAccessCheck(issuer, arcaAccessOf(issuer, demo).pointsOfSale, demo))
}

export function requirePem({ certificate, privateKey }: Record<string, unknown>, withKey: boolean) {
  if (!asText(certificate).includes('-----BEGIN CERTIFICATE-----')) {
    rejectRequest(400, 'Ese archivo no es un certificado. Subí el archivo .crt que te entregó ARCA.')
  }
  if (withKey && !/-----BEGIN (RSA |EC )?PRIVATE KEY-----/.test(asText(privateKey))) {
    rejectRequest(400, 'Ese archivo no es una clave privada en formato PEM y sin contraseña.')
  }
}

export function storeCertificate(demo: Demo, issuer: Issuer, certificateCuit: string) {
  const certificate = { certificateCuit, expiresAt: addDays(demo.today(), CERTIFICATE_DAYS) }
  Object.assign(arcaAccessOf(issuer, demo), { certificate, requestCuit: undefined })
  storeAccessCheck(demo, issuer)
}
