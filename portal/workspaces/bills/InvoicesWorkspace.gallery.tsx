import { sampleBill, sampleBillsData } from './bills.fixture.ts'
import { InvoicesWorkspace } from './InvoicesWorkspace.tsx'

const EVERY_STATE = sampleBillsData([
  sampleBill(1),
  sampleBill(2, {
    estado: 'hoy',
    dias_para_vencer: 0,
    plataforma_nombre: 'Cooperativa de Obras y Servicios Públicos del Oeste Limitada',
  }),
  sampleBill(3, { estado: 'semana', dias_para_vencer: 2 }),
  sampleBill(4, { estado: 'futura', total: null }),
  sampleBill(5, { estado: 'pagada', pagada: true }),
  sampleBill(6, { estado: 'sin_dato', vencimiento: null, dias_para_vencer: null, cliente: null, comercio: null }),
])
const NO_BILLS = { ...sampleBillsData([]), monedas: [], evolucion: [] }

export const BillsInEveryState = () => <InvoicesWorkspace preview d={EVERY_STATE} />
export const OnlyUtilityBills = () => <InvoicesWorkspace preview d={EVERY_STATE} clase="servicio_publico" />
export const NoBills = () => <InvoicesWorkspace preview d={NO_BILLS} />
