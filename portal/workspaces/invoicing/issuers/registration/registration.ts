// The values of the registration form, and functions that return them with a change. Changes to the data of the company
// clear `reviewed`, so that the checkbox always refers to the displayed data.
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
function withoutPreview(current: Registration): Registration {
  const { email, phone, iibb, startDate, startDateOmission, connectionType } = current.form
  const form = current.preview ? { email, phone, iibb, startDate, startDateOmission, connectionType } : current.form
  return { ...current, form, preview: undefined, reviewed: false }
}

export const withFields = (current: Registration, fields: Partial<Issuer>): Registration => ({
  ...current,
  form: { ...current.form, ...fields },
  reviewed: false,
})

export const withCuit = (current: Registration, cuit: string) =>
  cuit === current.cuit ? current : { ...withoutPreview(current), cuit }

export const withMode = (current: Registration, mode: IssuerMode): Registration => ({
  ...withoutPreview(current),
  mode,
  companies: undefined,
})

export const withCompanies = (current: Registration, requestedMode: IssuerMode, companies: DiscoveredCompany[]) =>
  requestedMode === current.mode ? { ...current, companies } : current

/** Fills in the data from ARCA. Ignores a late response for another CUIT or environment than the displayed one. */
export function withPreview(
  current: Registration,
  requested: Pick<Registration, 'cuit' | 'mode'>,
  preview: CompanyPreview,
) {
  const { profile = {}, pointsOfSale } = preview
  const responseCuit = digitsOf(profile.cuit ?? requested.cuit)
  if (requested.cuit !== current.cuit || responseCuit !== current.cuit || requested.mode !== current.mode)
    return current
  const pointOfSale = pointsOfSale?.length === 1 ? pointsOfSale[0]?.number : undefined
  const known = { ...profile, taxCondition: profile.taxCondition ?? undefined, pointOfSale }
  return { ...withFields(withoutPreview(current), known), preview }
}

export function withCompany(current: Registration, { cuit, preview }: DiscoveredCompany) {
  const chosen = withCuit(current, digitsOf(cuit))
  return preview ? withPreview(chosen, chosen, preview) : current
}

export const toRegistrationRequest = ({ form, cuit, mode, preview }: Registration) => ({
  ...form,
  cuit,
  mode,
  previewId: preview?.id,
  confirmed: true,
})
