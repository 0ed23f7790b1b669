/*
 * Reads and changes the data on which invoicing rests: issuers and their access to ARCA,
 * customers, products and designs. Many writes prepare for a lost response: they are marked as
 * idempotent, or have a `wasApplied` check that reads the data again and looks for the sent
 * values. Products, designs and issuers share one such check, which searches a fresh `setup`. The
 * checks refer to `setupCalls` only inside functions, so they can be defined before or within that
 * object.
 */
import { isDeepEqual } from '#base/threeWayMerge.ts'
import type { Fields } from '../commonRecords.ts'
import { anyRecord, anyResponse, createdRecord, responseWith, rows } from '../responseChecks.ts'
import type { WriteOptions } from '../write.ts'
import { appliedIfSaved, createListCall, get, path, post, postReadOnly, put, rejectIfMissing } from './call.ts'
import type { CustomerSheet, CustomerToSave } from './customerRecords.ts'
import type { Quotation } from './invoiceRecords.ts'
import { invoicingUrl } from './invoicingRequest.ts'
import type {
  ArcaConnectionState,
  CaeaCode,
  CertificateAccess,
  CertificateRequest,
  CompanyPreview,
  DiscoveredCompany,
  PlatformAuthorization,
} from './issuerRecords.ts'
import type { BillingRow, ListPage } from './listRecords.ts'
import type { Customer, CustomerLookup, InvoicingSetup, Issuer, IssuerMode, Revision } from './setupRecords.ts'

type SavedCustomer = { customer: Pick<Customer, 'id'> }

/**
 * Returns write options for an issuer, a product or a design. After a lost response, a record with all sent values
 * shows that it was saved. Without such a record the outcome is unknown, because the server may have changed the
 * values.
 */
const appliedIfInSetup = <List extends 'issuers' | 'products' | 'designs'>(
  list: List,
  sent: Fields,
): WriteOptions<InvoicingSetup[List][number]> => ({
  idempotent: Boolean(sent.id),
  // Laying the sent values over a row leaves it equal only if the row already has all of them.
  // With the row `{ id: '7', name: 'A', active: true }`, sending `{ name: 'A' }` matches, and
  // sending `{ name: 'B' }` does not. Fields that were not sent do not matter. The matching row
  // itself is the result, not just a yes or no.
  wasApplied: () =>
    rejectIfMissing(
      setupCalls.setup().then((setup) => setup[list].find((row) => isDeepEqual({ ...row, ...sent }, row))),
    ),
})

/** Calls for issuers, customers, products and invoice designs. */
export const setupCalls = {
  setup: () =>
    get(
      path`/setup`,
      responseWith<InvoicingSetup>({
        designs: 'rows',
        customers: 'rows',
        issuers: 'rows',
        types: 'rows',
        vat: 'rows',
        products: 'rows',
      }),
    ),

  customers: createListCall(path`/customers`, responseWith<ListPage<Customer>>({ items: 'rows' })),
  // A POST that counts as a read, because it only looks up the CUIT. `saveCustomer` can therefore
  // use it in its check.
  lookupCustomer: (cuit: string) => postReadOnly(path`/customers/lookup`, { cuit }, anyRecord<CustomerLookup>),
  customer: (id: string) =>
    get(path`/customers/${id}`, responseWith<CustomerSheet>({ balances: 'rows', history: 'rows' })),
  customerVouchers: (id: string, page = 1) =>
    get(
      path`/customers/${id}/vouchers?page=${page}`,
      responseWith<{ rows: BillingRow[]; pages: number }>({ rows: 'rows' }),
    ),
  /** Saves a new customer. After a lost response, looks it up by document number, so that it is not created twice. */
  saveCustomer: (customer: Omit<Customer, 'id'>) =>
    post(path`/customers`, customer, {
      response: createdRecord<Customer>,
      // A lookup that finds only a taxpayer in ARCA's registry fills `suggested` and not
      // `customer`, so it does not count as a saved customer.
      wasApplied: async () => (await setupCalls.lookupCustomer(customer.documentNumber)).customer,
    }),
  // An empty `id` creates a customer just as null or undefined does. In that case `wasApplied` is
  // not used: it only accompanies the PUT for an existing customer.
  saveWorkspace(
    id: string | null | undefined,
    sheet: CustomerToSave,
    wasApplied?: WriteOptions<SavedCustomer>['wasApplied'],
  ) {
    const response = responseWith<SavedCustomer>({ customer: 'nonEmptyRecord' })
    return id
      ? put(path`/customers/${id}`, sheet, { response, wasApplied })
      : post(path`/customer-workspace`, sheet, { response })
  },

  // A product with an `id` is an update and may be repeated. Without one it is new, and repeating
  // the request could create it twice. The same holds for `saveDesign`.
  saveProduct: (product: Fields) => post(path`/products`, product, appliedIfInSetup('products', product)),
  saveDesign: (design: Fields) => post(path`/designs`, design, appliedIfInSetup('designs', design)),
  // Sends nothing: it only builds the URL, so that the preview can be loaded from it directly.
  designPreview: (id: string) => invoicingUrl(path`/designs/${id}/preview`),
  // The check looks for this design with `approved: true` and does not compare `revision`.
  approveDesign: (id: string, revision?: Revision) =>
    post(
      path`/designs/${id}/approve`,
      { revision, confirmed: true },
      { idempotent: true, ...appliedIfSaved({ id, approved: true }, async () => (await setupCalls.setup()).designs) },
    ),

  provider: (mode: IssuerMode) => get(path`/arca/platform?mode=${mode}`, responseWith<PlatformAuthorization>({})),
  saveProvider: (access: CertificateAccess & { mode: IssuerMode }) => put(path`/arca/platform`, access),
  // The preview's `profile` may have more fields than its type declares, and registration needs
  // them all, so keep the reply whole.
  companyPreview: (company: { cuit: string; mode: IssuerMode }) =>
    postReadOnly(path`/company/lookup`, company, responseWith<CompanyPreview>({})),
  companyDiscover: (mode: IssuerMode) =>
    postReadOnly(
      path`/company/discover`,
      { mode },
      responseWith<{ empresas: DiscoveredCompany[] }>({ empresas: 'rows' }),
    ),
  registerCompany: (form: Fields) =>
    post(path`/company/register`, form, { response: responseWith<{ issuer: Issuer }>({ issuer: 'nonEmptyRecord' }) }),

  // The spread adds `idempotent` and `wasApplied` to the response check. A form with an `id` is
  // thus repeatable, and one without is not.
  saveIssuer: (form: Fields) =>
    post(path`/issuers`, form, { response: createdRecord<Issuer>, ...appliedIfInSetup('issuers', form) }),
  credentials: (id: string, access: CertificateAccess) => put(path`/issuers/${id}/credentials`, access),
  catalogs: (id: string) => get(path`/issuers/${id}/catalogs`, anyResponse),
  connection: (id: string) => get(path`/issuers/${id}/connection`, anyRecord<ArcaConnectionState>),
  // The reply must contain the text of the request, since the company needs it to obtain a
  // certificate.
  certificateRequest: (id: string, certificateCuit: string) =>
    post(
      path`/issuers/${id}/certificate-request`,
      { certificateCuit },
      { idempotent: true, response: responseWith<CertificateRequest>({ request: 'text' }) },
    ),
  attachCertificate: (id: string, certificate: string) =>
    post(path`/issuers/${id}/certificate`, { certificate }, { idempotent: true }),
  // The result of the last check can also be read later, as `verification` in the reply of
  // `connection`.
  checkConnection: (id: string) => post(path`/issuers/${id}/check`, {}, { idempotent: true }),
  quotation: (id: string, date: string) =>
    get(path`/issuers/${id}/quotation?date=${date}`, responseWith<Quotation>({})),
  issuerCaeas: (id: string) => get(path`/issuers/${id}/caea`, rows<CaeaCode>),
  /** Can be repeated: ARCA grants only one code for each half of a month. */
  requestIssuerCaea: (id: string, period: string, order: 1 | 2) =>
    post(
      path`/issuers/${id}/caea`,
      { period, order },
      {
        idempotent: true,
        // Both the period and the half must match. For `202405` and order 2, a code for the first
        // half of that month does not count.
        wasApplied: async () =>
          (await setupCalls.issuerCaeas(id)).some((code) => code.period === period && code.fortOrder === order),
      },
    ),
}
