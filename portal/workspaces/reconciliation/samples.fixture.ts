import type {
  MonthCounts,
  ReconciliationGroup,
  ReconciliationMovement,
  ReconciliationRule,
  RunEntry,
  Side,
} from '#core/api/bankAccountingRecords.ts'
import type { ReconciliationException } from '#core/api/periodCloseRecords.ts'

export const sampleRunMovement = (
  lado: Side,
  id: string,
  cents: number,
  fields: Partial<ReconciliationMovement> = {},
): ReconciliationMovement => ({
  id,
  lado,
  fecha: '2026-03-05',
  concepto: `${lado} ${id}`,
  cuenta: null,
  moneda: null,
  saldo: null,
  grupo: null,
  importe: cents / 100,
  importe_centavos: cents,
  estado: 'pendiente',
  ...fields,
})

export const sampleRun = (id: string, fields: Partial<RunEntry> = {}): RunEntry => ({
  id,
  asociacion: 'galicia',
  nombre_asociacion: 'Galicia en pesos',
  nombre: `Corrida ${id}`,
  origen_banco: 'Banco Galicia',
  origen_empresa: 'Libro mayor',
  desde: '2026-03-01',
  hasta: '2026-03-31',
  ...fields,
})

export const SAMPLE_GROUP: ReconciliationGroup = {
  id: 'g1',
  numero: 7,
  titulo: 'Gastos',
  manual: true,
  confirmado: true,
  revision_grupo: 'v3',
  importe_banco: 10.5,
  importe_contabilidad: 4,
  diferencia: 6.5,
  banco: [{ id: '9', fecha: '2026-03-01', concepto: 'Comisión', importe: 10.5 }],
  contabilidad: [{ id: '9', fecha: '2026-03-01', concepto: 'Asiento de comisión', importe_centavos: 400 }],
}

/** Returns the counts of a month whose movements are all on side A. */
export const sampleMonthCounts = (
  mes: string,
  confirmados: number,
  propuestos: number,
  pendientes: number,
): MonthCounts => ({
  mes,
  banco: { total: confirmados + propuestos + pendientes, confirmados, propuestos, pendientes },
  contabilidad: { total: 0, confirmados: 0, propuestos: 0, pendientes: 0 },
})

export const sampleRule = (number: number): ReconciliationRule => ({
  clave: `r${number}`,
  titulo: `Regla ${number}`,
  condiciones: [`Condición ${number}.`],
  cruces: number,
  propuestos: 0,
  confirmados: number,
  movimientos_banco: 1,
  movimientos_contabilidad: 1,
})

export const sampleException = (
  rowId: string,
  importeCentavos: number,
  fields: Partial<ReconciliationException> = {},
): ReconciliationException => ({
  lado: 'banco',
  rowId,
  fecha: '2026-03-05',
  concepto: `Partida ${rowId}`,
  referencia: '',
  importeCentavos,
  bucket: '4_15',
  diasAntiguedad: 9,
  causa: 'sin_clasificar',
  estado: 'abierta',
  ...fields,
})
