import { bill, billsData } from './bills.fixture.ts'
import { InvoicesWorkspace } from './InvoicesWorkspace.tsx'

const EVERY_STATE = billsData([
  bill(1),
  bill(2, {
    estado: 'hoy',
    dias_para_vencer: 0,
    plataforma_nombre: 'Cooperativa de Obras y Servicios Públicos del Oeste Limitada',
  }),
  bill(3, { estado: 'semana', dias_para_vencer: 2 }),
  bill(4, { estado: 'futura', total: null }),
  bill(5, { estado: 'pagada', pagada: true }),
  bill(6, { estado: 'sin_dato', vencimiento: null, dias_para_vencer: null, cliente: null, comercio: null }),
])
const NO_BILLS = { ...billsData([]), monedas: [], evolucion: [] }

export const EveryState = () => <InvoicesWorkspace preview d={EVERY_STATE} />
export const OnlyUtilities = () => <InvoicesWorkspace preview d={EVERY_STATE} clase="servicio_publico" />
export const NoBills = () => <InvoicesWorkspace preview d={NO_BILLS} />
