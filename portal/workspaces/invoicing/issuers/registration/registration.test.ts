/*
 * Checks the pure functions behind the registration form by building one complete registration and
 * changing one thing at a time. The shared values depend on each other in order: `typed` has the
 * found companies and an email, and `chosen` adds the data of one company and the ticked checkbox.
 * The tests then compare the request made from a result, or check by identity that an ignored
 * response returned the very same object.
 */
import { expect, test } from 'vitest'
import type { CompanyPreview } from '#core/api/invoicing/issuerRecords.ts'
import {
  applyCompanyPreview,
  applyFoundCompanies,
  BLANK_REGISTRATION,
  changeCompanyFields,
  changeCuit,
  changeIssuerMode,
  type Registration,
  selectFoundCompany,
  toRegistrationRequest,
} from './registration.ts'

const [CUIT, OTHER] = ['30712345671', '30715000012']
/**
 * The number of points of sale matters: a single one is filled in, while none or several leave
 * `pointOfSale` undefined.
 */
const preview = (profile: object, ...numbers: number[]): CompanyPreview => ({
  id: 'p',
  profile,
  pointsOfSale: numbers.map((number) => ({ number, name: '' })),
})
const SOUTH = { cuit: CUIT, estado: 'lista', preview: preview({ name: 'Sur', city: 'Lanús', activity: 7 }, 4) }
const typed = changeCompanyFields(applyFoundCompanies(BLANK_REGISTRATION, 'production', [SOUTH]), {
  email: 'a@sur.test',
})
/**
 * `reviewed` has to come after the spread, because selecting a company sets it to false. Without
 * it, the checks that a change clears the checkbox would prove nothing.
 */
const chosen = { ...selectFoundCompany(typed, SOUTH), reviewed: true }
/**
 * What remains once the data from ARCA is removed: the typed email, the default connection type,
 * and `confirmed`, which is added to every request.
 */
const KEPT = { email: 'a@sur.test', connectionType: 'delegation', confirmed: true }

test('a registration sends all data from ARCA, with the displayed CUIT and environment', () => {
  const sent = { ...KEPT, name: 'Sur', city: 'Lanús', activity: 7, pointOfSale: 4, previewId: 'p' }
  expect(toRegistrationRequest(chosen)).toEqual({ ...sent, cuit: CUIT, mode: 'production' })
})

test.each<[string, Registration, object]>([
  ['CUIT', changeCuit(chosen, OTHER), { cuit: OTHER, mode: 'production' }],
  ['environment', changeIssuerMode(chosen, 'homologation'), { cuit: CUIT, mode: 'homologation' }],
  [
    'company',
    selectFoundCompany(chosen, {
      cuit: OTHER,
      estado: '',
      preview: preview({ name: 'Norte', taxCondition: null }, 4, 12),
    }),
    { cuit: OTHER, mode: 'production', name: 'Norte', previewId: 'p' },
  ],
])('another %s clears the data of the previous company and the checkbox "reviewed"', (_, next, sent) => {
  // `toEqual` treats undefined properties as absent, so cleared fields may remain as keys. "Norte"
  // has the points of sale 4 and 12, so none is chosen, and its null `taxCondition` becomes
  // undefined.
  expect(toRegistrationRequest(next)).toEqual({ ...KEPT, ...sent })
  expect(next.reviewed).toBe(false)
})

test('companies that were found in one environment are not shown in the other', () => {
  const testing = changeIssuerMode(chosen, 'homologation')
  expect(testing.companies).toBeUndefined()
  expect(applyFoundCompanies(testing, 'production', [SOUTH])).toBe(testing)
})

// In the third case the request still matches the form, but the profile in the response names
// another CUIT.
test.each([
  [{ cuit: OTHER, mode: 'production' }, {}],
  [{ cuit: CUIT, mode: 'homologation' }, {}],
  [{ cuit: CUIT, mode: 'production' }, { cuit: OTHER }],
] as const)('a response to the request %o with the profile %o is ignored', (asked, profile) => {
  expect(applyCompanyPreview(chosen, asked, preview(profile))).toBe(chosen)
})
