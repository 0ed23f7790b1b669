// Two sample invoices for trying out the upload, and the parser for their format.
import { randomUUID } from 'node:crypto'
import { DOMParser, type Element, onErrorStopParsing } from '@xmldom/xmldom'
import { addDays } from '#locale/calendar.ts'
import { rejectRequest } from '../../demo.ts'
import type { ReceivedDocument } from './inbox.ts'

const SAMPLES = {
  'proveedor.xml': {
    head: 'clase="proveedores" emisor="Cartonería Ñandú S.R.L." cuit="30-71482659-3" numero="00004-00018273"',
    lines: { 'Cajas de cartón corrugado': '412000.00', IVA: '86520.00' },
    total: '498520.00',
  },
  // The lines do not add up to the total, so that this document needs a review.
  'servicio.xml': {
    head: 'clase="servicios" emisor="Cooperativa Eléctrica Cañuelas" cuit="30-54571830-8" numero="00012-00774105"',
    lines: { 'Energía eléctrica': '96400.00', IVA: '26028.00' },
    total: '125320.00',
  },
}

/** Returns a sample file in Latin-1, which many accounting systems use. */
export function sampleFile(name: string, today: string) {
  if (!Object.hasOwn(SAMPLES, name)) rejectRequest(404, 'Ese archivo de ejemplo no existe.')
  const { head, lines, total } = SAMPLES[name as keyof typeof SAMPLES]
  const xml = [
    '<?xml version="1.0" encoding="ISO-8859-1"?>',
    `<FacturaDeEjemplo ${head} fecha="${today}" vence="${addDays(today, 15)}" total="${total}">`,
    ...Object.entries(lines).map(([concept, amount]) => `  <Linea concepto="${concept}" importe="${amount}"/>`),
    '</FacturaDeEjemplo>',
  ]
  return Buffer.from(xml.join('\n'), 'latin1')
}

function parseCents(element: Element, name: string) {
  const amount = Number.parseFloat(element.getAttribute(name) ?? '')
  return Number.isFinite(amount) ? Math.round(amount * 100) : null
}

/** Returns undefined for a file with another format. Throws if a file with this format is damaged. */
export function parseSampleInvoice(xml: string, company: string): ReceivedDocument | undefined {
  if (!xml.includes('<FacturaDeEjemplo')) return undefined
  const root = new DOMParser({ onError: onErrorStopParsing }).parseFromString(xml, 'text/xml').documentElement
  if (!root) return undefined
  const text = (name: string) => root.getAttribute(name) ?? ''
  return {
    id: randomUUID(),
    company,
    kind: text('clase') === 'servicios' ? 'servicios' : 'proveedores',
    issuer: { name: text('emisor'), taxId: text('cuit') },
    number: text('numero'),
    date: text('fecha'),
    due: text('vence') || null,
    totalCents: parseCents(root, 'total'),
    lines: [...root.getElementsByTagName('Linea')].map((line) => ({
      description: line.getAttribute('concepto') ?? '',
      cents: parseCents(line, 'importe') ?? 0,
    })),
    sendings: [],
  }
}
