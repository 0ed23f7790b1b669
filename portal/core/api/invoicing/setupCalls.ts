import { areSame } from '#base/merged.ts'
import { anyRecord, anyReply, madeRecord, replyWith, rows } from '../answers.ts'
import type { Fields } from '../commonRecords.ts'
import type { Kind } from '../write.ts'
import { ask, get, listAt, path, post, put, sets, surely } from './call.ts'
import type { CustomerSave, CustomerSheet } from './customerRecords.ts'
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

type SavedSheet = { customer: Pick<Customer, 'id'> }

/** A record of the setup that holds all that was sent. The server may also have put it into a form of its own. */
const storedIn = <List extends 'issuers' | 'products' | 'designs'>(
  list: List,
  sent: Fields,
): Kind<InvoicingSetup[List][number]> => ({
  keyed: Boolean(sent.id),
  seen: () => surely(setupCalls.setup().then((setup) => setup[list].find((row) => areSame({ ...row, ...sent }, row)))),
})

/** Who invoices, to whom, what, and in which design. */
export const setupCalls = {
  setup: () =>
    get(
      path`/setup`,
      replyWith<InvoicingSetup>({
        designs: 'rows',
        customers: 'rows',
        issuers: 'rows',
        types: 'rows',
        vat: 'rows',
        products: 'rows',
      }),
    ),

  customers: listAt(path`/customers`, replyWith<ListPage<Customer>>({ items: 'rows' })),
  lookupCustomer: (cuit: string) => ask(path`/customers/lookup`, { cuit }, anyRecord<CustomerLookup>),
  customer: (id: string) =>
    get(path`/customers/${id}`, replyWith<CustomerSheet>({ balances: 'rows', history: 'rows' })),
  customerVouchers: (id: string, page = 1) =>
    get(
      path`/customers/${id}/vouchers?page=${page}`,
      replyWith<{ rows: BillingRow[]; pages: number }>({ rows: 'rows' }),
    ),
  /** The registry knows a customer that was made all the same, and a second try would make another. */
  saveCustomer: (customer: Omit<Customer, 'id'>) =>
    post(path`/customers`, customer, {
      answer: madeRecord<Customer>,
      seen: async () => (await setupCalls.lookupCustomer(customer.documentNumber)).customer,
    }),
  saveWorkspace(id: string | null | undefined, sheet: CustomerSave, seen?: Kind<SavedSheet>['seen']) {
    const answer = replyWith<SavedSheet>({ customer: 'made' })
    return id
      ? put(path`/customers/${id}`, sheet, { answer, seen })
      : post(path`/customer-workspace`, sheet, { answer })
  },

  saveProduct: (product: Fields) => post(path`/products`, product, storedIn('products', product)),
  saveDesign: (design: Fields) => post(path`/designs`, design, storedIn('designs', design)),
  designPreview: (id: string) => invoicingUrl(path`/designs/${id}/preview`),
  approveDesign: (id: string, revision?: Revision) =>
    post(
      path`/designs/${id}/approve`,
      { revision, confirmed: true },
      { keyed: true, ...sets({ id, approved: true }, async () => (await setupCalls.setup()).designs) },
    ),

  provider: (mode: IssuerMode) => get(path`/arca/platform?mode=${mode}`, replyWith<PlatformAuthorization>({})),
  saveProvider: (access: CertificateAccess & { mode: IssuerMode }) => put(path`/arca/platform`, access),
  companyPreview: (company: { cuit: string; mode: IssuerMode }) =>
    ask(path`/company/lookup`, company, replyWith<CompanyPreview>({})),
  companyDiscover: (mode: IssuerMode) =>
    ask(path`/company/discover`, { mode }, replyWith<{ empresas: DiscoveredCompany[] }>({ empresas: 'rows' })),
  registerCompany: (form: Fields) =>
    post(path`/company/register`, form, { answer: replyWith<{ issuer: Issuer }>({ issuer: 'made' }) }),

  saveIssuer: (form: Fields) =>
    post(path`/issuers`, form, { answer: madeRecord<Issuer>, ...storedIn('issuers', form) }),
  credentials: (id: string, access: CertificateAccess) => put(path`/issuers/${id}/credentials`, access),
  catalogs: (id: string) => get(path`/issuers/${id}/catalogs`, anyReply),
  connection: (id: string) => get(path`/issuers/${id}/connection`, anyRecord<ArcaConnectionState>),
  certificateRequest: (id: string, certificateCuit: string) =>
    post(
      path`/issuers/${id}/certificate-request`,
      { certificateCuit },
      { keyed: true, answer: replyWith<CertificateRequest>({ request: 'text' }) },
    ),
  attachCertificate: (id: string, certificate: string) =>
    post(path`/issuers/${id}/certificate`, { certificate }, { keyed: true }),
  checkConnection: (id: string) => post(path`/issuers/${id}/check`, {}, { keyed: true }),
  quotation: (id: string, date: string) => get(path`/issuers/${id}/quotation?date=${date}`, replyWith<Quotation>({})),
  issuerCaeas: (id: string) => get(path`/issuers/${id}/caea`, rows<CaeaCode>),
  /** ARCA gives one code for each fortnight. */
  requestIssuerCaea: (id: string, period: string, order: 1 | 2) =>
    post(
      path`/issuers/${id}/caea`,
      { period, order },
      {
        keyed: true,
        seen: async () =>
          (await setupCalls.issuerCaeas(id)).some((code) => code.period === period && code.fortOrder === order),
      },
    ),
}
