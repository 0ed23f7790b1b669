// Every change clears `reviewed`, so that the checkbox always refers to the displayed data.
import { digitsOf } from '#base/text.ts'
import type { CompanyPreview, DiscoveredCompany } from '#core/api/invoicing/issuerRecords.ts'
import type { Issuer, IssuerMode } from '#core/api/invoicing/setupRecords.ts'

export type Registration = {
  cuit: string
  mode: IssuerMode
  form: Partial<Issuer>
  preview?: CompanyPreview
  /** The companies that were found in this `mode`. */
  companies?: DiscoveredCompany[]
  reviewed: boolean
}

export const BLANK_REGISTRATION: Registration = {
  cuit: '',
  mode: 'production',
  form: { connectionType: 'delegation' },
  reviewed: false,
}

/** Removes all data that came from ARCA, so that it is not saved for another company. */
function withoutPreview(now: Registration): Registration {
  const { email, phone, iibb, startDate, startDateOmission, connectionType } = now.form
  const form = now.preview ? { email, phone, iibb, startDate, startDateOmission, connectionType } : now.form
  return { ...now, form, preview: undefined, reviewed: false }
}

export const withFields = (now: Registration, some: Partial<Issuer>): Registration => ({
  ...now,
  form: { ...now.form, ...some },
  reviewed: false,
})

export const withCuit = (now: Registration, cuit: string) =>
  cuit === now.cuit ? now : { ...withoutPreview(now), cuit }

export const withMode = (now: Registration, mode: IssuerMode): Registration => ({
  ...withoutPreview(now),
  mode,
  companies: undefined,
})

export const withCompanies = (now: Registration, askedIn: IssuerMode, companies: DiscoveredCompany[]) =>
  askedIn === now.mode ? { ...now, companies } : now

/** Fills in the data from ARCA. Ignores a late response for another CUIT or environment than the displayed one. */
export function withPreview(now: Registration, asked: Pick<Registration, 'cuit' | 'mode'>, preview: CompanyPreview) {
  const { profile = {}, pointsOfSale } = preview
  const about = digitsOf(profile.cuit ?? asked.cuit)
  if (asked.cuit !== now.cuit || about !== now.cuit || asked.mode !== now.mode) return now
  const pointOfSale = pointsOfSale?.length === 1 ? pointsOfSale[0]?.number : undefined
  const known = { ...profile, taxCondition: profile.taxCondition ?? undefined, pointOfSale }
  return { ...withFields(withoutPreview(now), known), preview }
}

export function withCompany(now: Registration, { cuit, preview }: DiscoveredCompany) {
  const chosen = withCuit(now, digitsOf(cuit))
  return preview ? withPreview(chosen, chosen, preview) : now
}

export const toRegistrationRequest = ({ form, cuit, mode, preview }: Registration) => ({
  ...form,
  cuit,
  mode,
  previewId: preview?.id,
  confirmed: true,
})
