import { createRows } from '../cards/cards.fixture.tsx'
import { ApprovalView } from './ApprovalView.tsx'
import { parseApproval } from './parseApproval.ts'
import type { LiveApproval } from './useApproval.ts'

const detalle = 'Proveedor: Papelera del Plata\nImporte: $ 1.215.480,50\nMedio: transferencia'
const createVoucherRow = (index: number) => ({
  cliente: index % 2 ? 'Textil Once' : 'Cooperativa de Provisión de Servicios Públicos del Litoral Limitada',
  abrir: '/facturacion',
  conceptos: index === 2 ? [] : ['Resma A4', 'Flete'],
  totalCentavos: index === 2 ? null : 121_548_050,
  moneda: 'ARS',
  estado: index === 1 ? 'Rechazada por ARCA' : 'Borrador',
})
const presentacion = {
  tipo: 'emision_comprobantes',
  comprobantes: createRows(40, createVoucherRow),
  totales: [{ moneda: 'ARS', totalCentavos: 39 * 121_548_050 }],
}
function Sample({ answer, ...state }: { answer?: object } & Partial<LiveApproval>) {
  const approval = parseApproval({ titulo: 'Registrar un pago a un proveedor', detalle }, answer)
  return <ApprovalView approval={approval} loading={false} decide={() => {}} l="es" {...state} />
}

export const FortyVouchers = () => <Sample answer={{ presentacion }} />
export const NewSimilarRequests = () => (
  <Sample answer={{ siempre: true, iguales: 2, detalleIguales: [detalle, detalle] }} hasNewRequests />
)
export const LongDetailWhileConfirming = () => (
  <Sample answer={{ detalle: `${detalle}\n`.repeat(70) }} inFlight="una_vez" />
)
export const NothingToDecide = () => (
  <div className="flex flex-col gap-3">
    <Sample loading />
    <Sample answer={{ puede: false }} />
    {['ejecutando', 'ejecutada', 'denegada', 'fallida'].map((estado) => (
      <Sample key={estado} answer={{ estado }} />
    ))}
  </div>
)
