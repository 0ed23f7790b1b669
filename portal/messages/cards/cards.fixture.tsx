// Tool results with unusual data, as a server may send them.
import type { ToolPart } from '#conversations/messageTypes.ts'
import { toolStep } from '../messages.fixture.ts'
import type { QuestionChoice } from '../questions/questionChoice.ts'
import { ToolResultView } from '../results/ToolResultView.tsx'
import { ToolResultBoundary } from '../ToolResultBoundary.tsx'

export const createRows = <Row,>(length: number, row: (index: number) => Row) =>
  Array.from({ length }, (_, index) => row(index))

export const createCardStep = (card: string, data: object) => toolStep('consola', { card, ...data })

export function Results({ steps, choice }: { steps: ToolPart[]; choice?: QuestionChoice }) {
  return (
    <div className="flex flex-col gap-3.5">
      {steps.map((part, index) => (
        <ToolResultBoundary key={index}>
          <ToolResultView part={part} hide={false} cid="c" choice={choice} />
        </ToolResultBoundary>
      ))}
    </div>
  )
}

const LONG_NAME = 'Cooperativa de Provisión de Servicios Públicos del Litoral Limitada'
const HUGE = 12_345_678_901.25
const DAY = '2026-06-15'

const movement = { fecha: '2026-03-05', importe: '-$ 1.215.480,50', principal: LONG_NAME, detalle: 'Sucursal 12' }

export const reconciliation = {
  titulo: 'Extracto contra mayor',
  periodo: { texto: 'enero a noviembre' },
  nombre_a: 'Banco Galicia, cuenta corriente en pesos 4021-7 338-1',
  nombre_b: 'Libro mayor',
  propuestos: true,
  cruces: 1999,
  a: {
    total: 2000,
    cruzados: 1999,
    pendientes: 1,
    fuera_de_fechas: 12,
    importe_con_pareja: '$ 912.345.678,00',
    importe_considerado: '$ 913.561.158,50',
    importe_falta: '$ 1.215.480,50',
    importe_fuera_de_fechas: '$ 80.400,00',
  },
  b: { total: 2001, cruzados: 1999, pendientes: 2 },
  sin_cruzar: { a: [movement], b: [{ texto: 'OP-00412', es_codigo: true, importe: '$ 900,00' }, null] },
  ejemplos: [
    {
      motivo: 'Tres asientos suman un débito',
      banco: { cantidad: 1, movimientos: [movement] },
      mayor: {
        cantidad: 3,
        importe: '-$ 1.215.480,50',
        movimientos: [{ ...movement, principal: 'OP-00398', es_codigo: true, importe: '-$ 400.000,00' }],
      },
    },
  ],
  tipos: ['Mismo importe y fecha', 'Fecha cercana', 'Por referencia', 'Varios contra uno', 'A mano'].map(
    (texto, index) => ({ texto, cantidad: [1200, 400, 250, 100, 49][index] }),
  ),
  por_mes: createRows(11, (month) => ({
    mes: `2026-${String(month + 1).padStart(2, '0')}`,
    banco_cruzados: 120 + 12 * month,
    banco_pendientes: month % 4 ? 0 : 30,
  })),
}

export const guide = {
  categorias: [
    {
      id: 'bancos',
      titulo: 'Conciliación',
      resumen: 'Bancos contra libros',
      icono: 'arrows',
      ruta: '/',
      items: ['Cruzar', 'Certificar'].map((titulo) => ({ id: titulo, titulo, detalle: '', ejemplo: `${titulo} mayo` })),
    },
    {
      id: 'impuestos',
      titulo: 'Impuestos',
      ruta: '//example.com',
      items: [
        { id: 'iva', titulo: 'IVA', detalle: 'Débito y crédito', ejemplo: '¿Cómo viene el IVA?' },
        {
          id: 'iibb',
          titulo: 'Ingresos Brutos',
          detalle: 'Retenciones por provincia',
          ejemplo: `¿Cuánto le retuvimos a ${LONG_NAME}?`,
        },
      ],
    },
    { id: 'rota', titulo: 'Sin ejemplos', items: [{ id: 'x', titulo: 'x', detalle: 'x' }] },
  ],
  destacadas: [{ etiqueta: 'Ventas', prompt: '¿Cuánto vendimos?', icono: 'chart' }],
  estado: {
    plataformas: ['Galicia', 'Payway', 'Fiserv', 'BBVA'],
    total_plataformas: 5,
    secciones: 1,
    objetos: 2,
    correo_conectado: true,
  },
}

const voucher = {
  cliente: LONG_NAME,
  conceptos: ['Resmas A4'],
  fecha: DAY,
  totalCentavos: 121_548_050,
  estado: 'Emitida',
  abrir: '/',
}
const invoice = {
  customer: { name: LONG_NAME },
  date: DAY,
  state: 'issued',
  paymentDue: DAY,
  totals: { totalCents: HUGE * 100 },
}
const document = { emisor: LONG_NAME, numero: '0003-00002601', fecha: DAY, total: 1_215_480.5, valido: true }
const quote = {
  nombre: 'Casa Austral',
  tipo: 'oficial',
  compra: 1430.5,
  venta: 1470,
  diferencia_pct: 2.76,
  actualizada: true,
}
const promotion = {
  comercio: LONG_NAME,
  beneficio: 'Seis cuotas sin interés',
  vigente_hasta: DAY,
  url: 'https://example.com/',
}
const columns = [
  ['nombre', 'texto'],
  ['saldo', 'monto'],
  ['abono', 'monto', 'USD'],
  ['alta', 'fecha'],
  ['activo', 'si_no'],
].map(([clave, tipo, moneda]) => ({ clave, nombre: clave, tipo, moneda }))
const createObjectRow = (index: number) => ({
  nombre: LONG_NAME,
  saldo: HUGE / 10 ** (index % 8),
  abono: 348,
  alta: DAY,
  activo: index % 2,
})

export const PARTIAL = [
  createCardStep('resumen_registros', {
    cantidad: 12_480,
    total_bruto: HUGE,
    registros_sin_neto: 3,
    parcial: true,
    procedencia: { plataformas: ['Payway'], desde: DAY, hasta: DAY },
  }),
  createCardStep('cobros_por_plataforma', {
    total_bruto: HUGE,
    parcial: true,
    plataformas: [{ plataforma: LONG_NAME, cantidad: 1, bruto: HUGE, parcial: true }, { plataforma: 'Fiserv' }],
    sin_datos_en_ese_periodo: [{ plataforma: 'Naranja X', ultimo_dato: DAY }, { plataforma: 'GetNet' }],
  }),
  createCardStep('resumen_caja', {
    entradas: 0,
    salidas: HUGE,
    flujo_neto: -HUGE,
    vencido_sin_pagar: { cantidad: 1, importe: 900 },
    avisos: [' ', 'Macro no informó su saldo.'],
  }),
  createCardStep('hora', {
    sin_confirmar: 'ip',
    otras: [
      { zona: 'America/New_York', hora: '05:59', fecha: '15-06-2026', utc: 'UTC-4' },
      { pedida: 'Lima', hora: '7 pm', fecha: DAY },
      { pedida: 'Macondo', error: 'no' },
    ],
  }),
  createCardStep('clima', {
    horas: [{ hora: '10:00' }, { hora: '11:00', estado: 'granizo fuerte' }],
    lluvia_max_prob: 0,
  }),
  createCardStep('conciliacion', { tarjeta: reconciliation }),
  toolStep('auditar_cobros', { revisadas: 1, hallazgos: [{ tipo: 'lectura', titulo: 'Falta una página', monto: 5 }] }),
  toolStep('enviar_documentos', {
    destino: 'Sistema de gestión',
    enviados: 1,
    errores: 1,
    aviso: 'El destino respondió con demoras.',
    detalle: [
      {
        ...document,
        estado: 'enviado',
        vista_previa: { cuerpo: { Card: { Code: 'P-12' }, DocumentLines: [{ Item: 'A4', Qty: 2 }] } },
      },
      { ...document, estado: 'error', detalle: 'El proveedor no existe.' },
      { estado: 'pendiente' },
    ],
  }),
]

export const NOTHING_FOUND = [
  toolStep('ver_recordatorios', { pendientes: [] }),
  toolStep('consultar_facturacion', { items: [], total: 0 }),
  toolStep('auditar_cobros', { hallazgos: [], revisadas: 84 }),
  toolStep('listar_documentos', []),
  createCardStep('lista_objetos', { campos_vista: columns }),
  toolStep('guardar_documentos', { documentos: [], leidos: 0, validos: 0, sin_leer: 2 }),
]

export const createListSteps = (rows: number) => [
  createCardStep('comprobantes', { comprobantes: createRows(rows, () => voucher) }),
  createCardStep('lista_objetos', {
    objeto: 'Clientes',
    campos_vista: columns,
    filas_vista: createRows(rows, createObjectRow),
    total_filas: rows ** 2,
  }),
  createCardStep('cotizaciones', {
    filas: createRows(rows, (index) => ({ ...quote, actualizada: index > 0 })),
    desactualizadas: 1,
  }),
  createCardStep('promociones', {
    filas: createRows(rows, (index) => ({ ...promotion, porcentaje: index ? 12.5 : null })),
    total: rows ** 2,
  }),
  toolStep('guardar_documentos', { documentos: createRows(rows, () => document), leidos: rows, validos: rows }),
  toolStep('ver_recordatorios', {
    pendientes: createRows(rows, () => ({
      texto: `Llamar a ${LONG_NAME}`,
      repetir: 'semanal',
      hasta: DAY,
      fecha: DAY,
      hora: '09:00',
    })),
  }),
]

export const TWO_CURRENCIES = [
  createCardStep('comprobantes', {
    comprobantes: [
      voucher,
      { ...voucher, moneda: 'USD', totalCentavos: 348_000, estado: 'Rechazada por ARCA' },
      { ...voucher, error: 'Falta el CUIT del cliente.' },
    ],
  }),
  toolStep('consultar_facturacion', {
    total: 120,
    items: [
      invoice,
      {
        ...invoice,
        customer: null,
        currency: 'USD',
        state: 'processing',
        issuerSnapshot: { mode: 'homologation' },
        totals: { totalCents: 150_000 },
      },
    ],
  }),
  toolStep('listar_documentos', [
    document,
    { total: 348, moneda: 'USD', valido: false, errores: ['El IVA no cierra.'] },
  ]),
]
