// The values of the registration form, and functions that return a changed copy of them. Changing the company's data
// clears `reviewed`, so that the user must tick the checkbox again.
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
function removeArcaData(current: Registration): Registration {
  const { email, phone, iibb, startDate, startDateOmission, connectionType } = current.form
  const form = current.preview ? { email, phone, iibb, startDate, startDateOmission, connectionType } : current.form
  return { ...current, form, preview: undefined, reviewed: false }
}

export const changeCompanyFields = (current: Registration, fields: Partial<Issuer>): Registration => ({
  ...current,
  form: { ...current.form, ...fields },
  reviewed: false,
})

export const changeCuit = (current: Registration, cuit: string) =>
  cuit === current.cuit ? current : { ...removeArcaData(current), cuit }

export const changeIssuerMode = (current: Registration, mode: IssuerMode): Registration => ({
  ...removeArcaData(current),
  mode,
  companies: undefined,
})

export const applyFoundCompanies = (
  current: Registration,
  requestedMode: IssuerMode,
  companies: DiscoveredCompany[],
) => (requestedMode === current.mode ? { ...current, companies } : current)

/**
 * Fills in the data from ARCA. Ignores a response for another CUIT or environment than the form shows now, for example
 * because the user has changed them since the request.
 */
export function applyCompanyPreview(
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
  return { ...changeCompanyFields(removeArcaData(current), known), preview }
}

export function selectFoundCompany(current: Registration, { cuit, preview }: DiscoveredCompany) {
  const chosen = changeCuit(current, digitsOf(cuit))
  return preview ? applyCompanyPreview(chosen, chosen, preview) : current
}

export const toRegistrationRequest = ({ form, cuit, mode, preview }: Registration) => ({
  ...form,
  cuit,
  mode,
  previewId: preview?.id,
  confirmed: true,
})
