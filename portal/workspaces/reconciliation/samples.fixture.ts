import type { ReconciliationGroup, ReconciliationMovement, RunEntry, Side } from '#core/api/bankAccountingRecords.ts'

export const movement = (
  lado: Side,
  id: string,
  cents: number,
  fields: Partial<ReconciliationMovement> = {},
): ReconciliationMovement => ({
  ...{ id, lado, fecha: '2026-03-05', concepto: `${lado} ${id}`, cuenta: null, moneda: null, saldo: null, grupo: null },
  ...{ importe: cents / 100, importe_centavos: cents, estado: 'pendiente' },
  ...fields,
})

export const runEntry = (id: string, fields: Partial<RunEntry> = {}): RunEntry => ({
  ...{ id, asociacion: 'galicia', nombre_asociacion: 'Galicia en pesos', nombre: `Corrida ${id}` },
  ...{ origen_banco: 'Banco Galicia', origen_empresa: 'Libro mayor', desde: '2026-03-01', hasta: '2026-03-31' },
  ...fields,
})

export const SAMPLE_GROUP: ReconciliationGroup = {
  ...{ id: 'g1', numero: 7, titulo: 'Gastos', manual: true, confirmado: true, revision_grupo: 'v3' },
  ...{ importe_banco: 10.5, importe_contabilidad: 4, diferencia: 6.5 },
  banco: [{ id: '9', fecha: '2026-03-01', concepto: 'Comisión', importe: 10.5 }],
  contabilidad: [{ id: '9', fecha: '2026-03-01', concepto: 'Asiento de comisión', importe_centavos: 400 }],
}
