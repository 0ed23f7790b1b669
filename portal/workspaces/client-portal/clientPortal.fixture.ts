import type { ClientPortalView, PortalLink, PortalSubmission } from './records.ts'

const PARTY = { tipo: 'cliente', contraparteNombre: 'Textil Once', contraparteCuit: '30-71234567-1' } as const

/** A link that expires late in the evening of the 10th, when it is already the 11th in UTC. */
export const LINK: PortalLink = { ...PARTY, id: 'l1', activo: true, expiraAt: '2999-03-11T01:30:00Z' }

export const SUBMISSION: PortalSubmission = {
  id: 'n1',
  fecha: '2026-06-20',
  contraparteNombre: PARTY.contraparteNombre,
  tipoEnvio: 'aviso_pago',
  moneda: 'USD',
  montoCentavos: 123_456,
  medio: 'Transferencia bancaria',
  referencia: '',
  estado: 'pendiente',
}

export const VIEW: ClientPortalView = {
  ...PARTY,
  empresaNombre: 'Cruz del Sur Insumos',
  mensajeBienvenida: '',
  saldoArsCentavos: 4_500_000,
  saldoUsdCentavos: 0,
  cbuCobro: '0070999020000038221395',
  aliasCobro: 'cruz.del.sur',
  linkPagoUrl: 'https://example.com/pagar',
  comprobantes: Array.from({ length: 9 }, (_, index) => ({
    id: `f${index}`,
    fecha: index ? '2026-06-01' : null,
    numero: `00003-0000260${index}`,
    tipo: 'Factura A',
    estado: 'Pendiente',
    totalCentavos: 800_000,
    saldoCentavos: 500_000,
    moneda: 'ARS',
  })),
  enviosRecientes: [],
}
