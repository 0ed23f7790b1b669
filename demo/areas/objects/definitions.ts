/*
 * Holds the definitions of three sample tables, with the option lists that their fields and the
 * seed share. Parsing, row views and totals are all driven by the `campos` here, so changing a
 * `clave` or `tipo` also affects values already stored under that key. The `formula` and
 * `totalled` entries serve the code that builds the views and are left out of the definition sent
 * to clients.
 */
import type { Table } from './records.ts'

/**
 * The order matters: the board shows its columns in it, and the seed picks stages by position.
 */
export const STAGES = ['Contacto', 'Propuesta', 'Negociación', 'Ganado', 'Perdido']
export const SELLERS = ['Tomás Aguirre', 'Mariana Ríos', 'Joaquín Paz']
export const DRIVERS = ['Ramón Ledesma', 'Silvia Quiroga', 'Nahuel Ibáñez', 'Óscar Benegas', 'Carla Funes']

/**
 * Because of `aprobacion`, a new `monto` waits for another user, while a change of name is stored
 * at once.
 */
export const OPPORTUNITIES: Table['definition'] = {
  clave: 'oportunidades',
  nombre: 'Oportunidad',
  nombre_plural: 'Oportunidades',
  campo_titulo: 'nombre',
  aprobacion: { campos: ['monto'] },
  campos: [
    { clave: 'nombre', nombre: 'Nombre', tipo: 'texto', requerido: true },
    { clave: 'etapa', nombre: 'Etapa', tipo: 'estado', opciones: STAGES },
    { clave: 'monto', nombre: 'Monto', tipo: 'monto', moneda: 'USD', totalled: true },
    { clave: 'cierre', nombre: 'Cierre', tipo: 'fecha' },
    { clave: 'vendedor', nombre: 'Vendedor', tipo: 'opcion', opciones: SELLERS },
    { clave: 'cuit', nombre: 'CUIT', tipo: 'cuit' },
    { clave: 'correo', nombre: 'Correo', tipo: 'email' },
    { clave: 'telefono', nombre: 'Teléfono', tipo: 'telefono' },
  ],
}

export const VANS: Table['definition'] = {
  clave: 'camionetas',
  nombre: 'Camioneta',
  nombre_plural: 'Camionetas',
  campo_titulo: 'nombre',
  campos: [
    { clave: 'nombre', nombre: 'Nombre', tipo: 'texto', requerido: true },
    { clave: 'estado', nombre: 'Estado', tipo: 'estado', opciones: ['En depósito', 'En reparto', 'En el taller'] },
    { clave: 'carga', nombre: 'Carga (t)', tipo: 'numero', totalled: true },
    { clave: 'vtv', nombre: 'Vence la VTV', tipo: 'fecha' },
    { clave: 'propia', nombre: 'Propia', tipo: 'si_no' },
    { clave: 'poliza', nombre: 'Póliza', tipo: 'texto', oculto: true },
  ],
}

/**
 * Must come after VANS, whose key is read as soon as this object is built.
 */
export const TRIPS: Table['definition'] = {
  clave: 'viajes',
  nombre: 'Viaje',
  nombre_plural: 'Viajes',
  campo_titulo: 'destino',
  campos: [
    { clave: 'destino', nombre: 'Destino', tipo: 'texto', requerido: true },
    { clave: 'fecha', nombre: 'Fecha', tipo: 'fecha', requerido: true },
    { clave: 'camioneta', nombre: 'Camioneta', tipo: 'relacion', objetivo: VANS.clave },
    { clave: 'chofer', nombre: 'Chofer', tipo: 'opcion', opciones: DRIVERS },
    { clave: 'km', nombre: 'Km', tipo: 'numero', totalled: true },
    { clave: 'costo', nombre: 'Costo', tipo: 'monto', totalled: true },
    {
      clave: 'costo_km',
      nombre: 'Costo por km',
      tipo: 'formula',
      resultado: 'monto',
      // Rounds to two decimals: 1000 over 7 km gives 142.86. A missing cost, or a distance that is
      // missing or zero, gives null, but a cost of 0 is a real value and gives 0.
      formula: ({ costo, km }) => (costo == null || !km ? null : Math.round((Number(costo) / Number(km)) * 100) / 100),
    },
  ],
}
