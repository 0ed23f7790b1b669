import type { DataObject, ObjectBoard, ObjectRow, ObjectRows } from '#core/api/objectRecords.ts'
import type { RecordedRequest } from '#tests/support/fakeServer.ts'

export const CONTRACTS: DataObject = {
  clave: 'abonos',
  nombre: 'Abono',
  nombre_plural: 'Abonos',
  campo_titulo: 'nombre',
  aprobacion: { campos: ['monto'] },
  campos: [
    { clave: 'nombre', nombre: 'Nombre', tipo: 'texto', requerido: true },
    { clave: 'etapa', nombre: 'Etapa', tipo: 'estado', opciones: ['Nuevo', 'Firmado', 'Vencido'] },
    { clave: 'monto', nombre: 'Monto', tipo: 'monto', moneda: 'USD' },
    { clave: 'horas', nombre: 'Horas', tipo: 'numero' },
    { clave: 'desde', nombre: 'Desde', tipo: 'fecha' },
    { clave: 'renueva', nombre: 'Renueva', tipo: 'si_no' },
    { clave: 'equipo', nombre: 'Equipo', tipo: 'relacion', objetivo: 'equipos' },
    { clave: 'cuit', nombre: 'Identificador', tipo: 'cuit' },
    { clave: 'anual', nombre: 'Anual', tipo: 'formula', resultado: 'monto', moneda: 'USD' },
    { clave: 'nota', nombre: 'Nota', tipo: 'texto', oculto: true },
  ],
}

export const contract = (id: string, valores: ObjectRow['valores'] = {}, more: Partial<ObjectRow> = {}): ObjectRow => ({
  id,
  valores: {
    nombre: `Abono ${id}`,
    etapa: 'Nuevo',
    monto: 1200.5,
    horas: 1.234,
    renueva: false,
    equipo: 'e9',
    anual: 14_406,
    ...valores,
  },
  relaciones: { e9: { titulo: 'Caldera vieja', baja: true } },
  actualizado: '2026-06-17T13:20:00Z',
  ...more,
})

export const sampleObjectRows = (filas: ObjectRow[], total = filas.length): ObjectRows => ({
  objeto: CONTRACTS,
  filas,
  total,
  totales: { monto: 9000, horas: null },
})

export const sampleObjectBoard = (...rows: ObjectRow[]): ObjectBoard => ({
  por: 'etapa',
  monto: 'monto',
  etapas: ['Nuevo', 'Firmado', null].map((etapa) => {
    const filas = rows.filter(({ valores }) => valores.etapa === etapa)
    return { etapa, filas, cantidad: filas.length, total: filas.length * 1200.5 }
  }),
})

const EQUIPMENT_NAMES = ['Zeta', 'Ñandú', 'Nube']

export const EQUIPMENT = {
  /** Returns only two rows at a time, whatever the limit, and a total that is never reached. */
  'GET /api/objects/equipos/rows'({ query }: RecordedRequest) {
    const from = Number(query.get('offset'))
    const names = EQUIPMENT_NAMES.slice(from, from + 2)
    return {
      objeto: { ...CONTRACTS, clave: 'equipos' },
      filas: names.map((nombre) => contract(nombre, { nombre })),
      total: 9,
    }
  },
}
