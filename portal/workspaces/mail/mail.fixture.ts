import type {
  AttachableInvoice,
  InvoiceFeedEntry,
  OutgoingMailDraft,
  OutgoingMailStatus,
} from '#core/api/outgoingMailRecords.ts'

export const STATUS: OutgoingMailStatus = {
  accounts: [{ provider: 'google', email: 'ana@sur.test' }],
  providers: [
    { id: 'google', name: 'Gmail', available: true },
    { id: 'microsoft', name: 'Outlook', available: false },
  ],
}

export const REMINDER: OutgoingMailDraft = {
  id: 'd1',
  version: 3,
  provider: 'google',
  state: 'draft',
  to: ['pagos@hotel.test', 'compras@hotel.test'],
  cc: ['jefa@sur.test'],
  subject: 'Saldo pendiente',
  body: 'Hola,\n\nqueda un <b>saldo</b>.',
  attachments: [{ id: 'f1', name: 'detalle.CSV' }],
  createdAt: Date.UTC(2026, 5, 18, 15),
}

export const SENT: OutgoingMailDraft = {
  ...REMINDER,
  id: 'd2',
  state: 'sent',
  to: ['ventas@papel.test'],
  cc: [],
  subject: 'Pedido',
  attachments: [],
}

export const INVOICE: AttachableInvoice = {
  id: 'fac-1',
  label: 'Factura A',
  number: '00003-00000012',
  customerName: 'Hotel Mirador',
  customerEmail: 'pagos@hotel.test',
  date: '2026-06-18',
  totalCents: 121_000,
  currency: 'ARS',
}

export const BOUNCED: InvoiceFeedEntry = {
  id: 'env-1',
  invoiceId: 'fac/1',
  voucherLabel: 'Factura A',
  voucherNumber: '00003-00000012',
  customerName: 'Hotel Mirador',
  to: '',
  cc: [],
  state: 'retry',
  deliveryStatus: 'bounced',
  createdAt: '2026-06-18T15:00:00Z',
}
