import type { SectionFile } from '../board/sections.ts'

const INVOICED = { origen: 'facturacion', metrica: 'bruto' }

export default {
  place: 450,
  section: {
    id: 'tesoreria',
    titulo: 'Tesorería',
    icono: 'billetera',
    resumen: 'Hasta cuándo alcanza la plata, qué falta cobrar y qué hay que pagar.',
    widgets: [
      { id: 'caja', tipo: 'flujo_caja', titulo: 'Flujo de caja', ancho: 3, fuente: { horizonte: 60, agrupar: 'dia' } },
      { id: 'estado', tipo: 'cobros_estado', titulo: 'Estado de los cobros', ancho: 3 },
      {
        id: 'calendario',
        tipo: 'calendario',
        titulo: 'Calendario de cobros',
        ancho: 3,
        fuente: { entidad: 'liquidaciones' },
      },
      { id: 'agenda', tipo: 'agenda', titulo: 'Servicios y gastos por pagar', ancho: 3 },
      { id: 'cuentas', tipo: 'cuentas', titulo: 'Cuentas', ancho: 3 },
      {
        id: 'mapa',
        tipo: 'mapa',
        titulo: 'Facturación por provincia',
        ancho: 3,
        fuente: { ...INVOICED, agrupar: 'provincia', periodo: '90d' },
      },
      {
        id: 'cronograma',
        tipo: 'cronograma',
        titulo: 'Facturas por cobrar',
        ancho: 3,
        fuente: { origen: 'facturacion' },
      },
      {
        id: 'meta',
        tipo: 'progreso',
        titulo: 'Facturado contra la meta',
        ancho: 2,
        fuente: { ...INVOICED, periodo: 'mes_actual', contra: { titulo: 'Meta mensual', valor: 70_000_000 } },
      },
      {
        id: 'reloj',
        tipo: 'reloj',
        titulo: 'Hora en los mercados',
        ancho: 1,
        fuente: { zonas: ['America/Argentina/Buenos_Aires', 'America/New_York'] },
      },
    ],
  },
  template: { id: 'brivok.tesoreria', categoria: 'Finanzas' },
} satisfies SectionFile
