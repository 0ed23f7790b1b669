import { createRows } from '../cards/cards.fixture.tsx'
import { AppliedChangesCard } from './AppliedChangesCard.tsx'
import { DataUpdate } from './DataUpdateCard.tsx'

const createPaymentChange = (index: number) => ({
  titulo: index % 3 ? 'Registrar cobro' : 'Crear comprobante',
  resumen: `Cliente: ${index ? 'Textil Once' : 'Cooperativa de Provisión de Servicios Públicos del Litoral Limitada'}\nFecha: 15/06/2026\nMedio: Transferencia\nImporte: 1.215.480,50`,
  hecho: index !== 2,
  datos: { currency: index === 1 ? 'USD' : 'ARS' },
})
const update = {
  id: 'actualizacion',
  datos: { plataforma: 'Payway', tramo: { desde: '2026-06-01', hasta: '2026-06-15' } },
}

export const OneChange = () => <AppliedChangesCard items={[createPaymentChange(1)]} l="es" />
export const OnlyRecorded = () => <AppliedChangesCard items={[createPaymentChange(2)]} l="es" />
export const NineChanges = () => <AppliedChangesCard items={createRows(9, createPaymentChange)} l="es" />
export const ADataUpdate = () => (
  <div className="flex flex-col gap-3">
    {['queued', 'running', 'done', 'failed', 'cancelled', 'gone'].map((status, index) => (
      <DataUpdate key={status} card={update} l="es" status={status} progress={index * 37} />
    ))}
  </div>
)
