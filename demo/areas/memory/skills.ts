/*
 * Defines the example skills of the assistant, from ready-made ones to those still waiting for
 * approval. Each entry passes through `createSkill`, which splits a compact key into three fields,
 * turns the steps into a numbered text and fills in the state of an active skill. Entries in
 * another state override those defaults. Organisations without sample data receive just the
 * entries whose origin is `base`, so that word in a key decides who gets a skill.
 */
import type { StoredSkill } from './records.ts'

/** Returns a skill. `key` contains its origin, category and name, separated by spaces. */
function createSkill(
  key: string,
  titulo: string,
  descripcion: string,
  steps: string[],
  more?: Partial<StoredSkill>,
): StoredSkill {
  // A name of several words needs hyphens, because a fourth part would be dropped. For example,
  // 'publica impuestos notas-de-credito' gives the origin `publica`, the category `impuestos` and
  // the name `notas-de-credito`.
  const [origen = '', categoria = '', nombre = ''] = key.split(' ')
  // Numbers come from the position, so steps are written without them: the first step of `cierre`
  // becomes '1. Conciliá los bancos.'
  const contenido = steps.map((step, index) => `${index + 1}. ${step}`).join('\n')
  // `more` comes last so that it can replace the defaults, as the discarded skill does with both
  // `estado` and `activa`.
  return { nombre, titulo, descripcion, categoria, origen, estado: 'activa', activa: true, contenido, ...more }
}

/**
 * Both fields are set together, since overriding just `estado` would leave a pending skill with
 * `activa: true` from the defaults.
 */
const WAITING = { estado: 'pendiente', activa: false } as const

/**
 * Names should stay unique and stable, because one skill can point to another by name:
 * `notas-de-credito` is an annex of `comprobantes` through `anexo_de`. The last entry is archived,
 * so lists of skills in use leave it out.
 */
export const sampleSkills = () => [
  createSkill(
    'aprendida procedimiento feriados',
    'Acreditaciones después de un feriado',
    'Cuándo buscar en el banco una liquidación cuyo día de pago fue feriado.',
    ['Tomá la **fecha de pago** de la liquidación.', 'Si no fue día hábil, buscá el crédito en el hábil siguiente.'],
    {
      ...WAITING,
      asociacion: { nombre: 'Payway con Banco Galicia' },
      validacion: 'probado',
      evidencia: { cobertura: 0.8567, aciertos: 1, no_visto: { cobertura: 0.81, aciertos: 0.974 } },
    },
  ),
  createSkill(
    'aprendida plataforma getnet-agrupa',
    'GetNet agrupa sus depósitos',
    'Un crédito del banco podría reunir varias liquidaciones del día.',
    ['Sumá los netos de las liquidaciones del día.', 'Compará la suma con el crédito antes de marcar una diferencia.'],
    { ...WAITING, asociacion: { nombre: 'GetNet con Santander' } },
  ),
  createSkill(
    'base plataforma liquidaciones',
    'Leer una liquidación de tarjetas',
    'Del bruto al neto: aranceles, costo financiero e impuestos.',
    [
      'El **bruto** es la suma de los cupones.',
      'Restá cada deducción.',
      'Si el resultado no es el **neto**, informá la diferencia: no la corrijas.',
    ],
  ),
  createSkill(
    'global plataforma extractos',
    'Conceptos de los extractos bancarios',
    'Cómo distinguir un gasto del banco de un pago propio.',
    ['Mirá el código del concepto antes que su texto.', 'Separá cada comisión de su IVA.'],
  ),
  createSkill(
    'publica impuestos comprobantes',
    'Qué factura corresponde',
    'La letra del comprobante según la condición frente al IVA.',
    ['Mirá la condición del emisor y la del cliente.', 'Ante una duda, consultá la guía vigente de ARCA.'],
  ),
  createSkill(
    'publica impuestos notas-de-credito',
    'Notas de crédito',
    'Cómo se corrige una factura ya emitida.',
    ['Usá la misma letra que la factura.', 'Asociá la nota a la factura que corrige.'],
    { anexo_de: 'comprobantes' },
  ),
  createSkill(
    'base procedimiento cierre',
    'Cerrar el mes',
    'Qué revisar, y en qué orden, antes de dar un mes por cerrado.',
    ['Conciliá los bancos.', 'Contabilizá lo pendiente.', 'Revisá que el debe y el haber coincidan.'],
  ),
  createSkill(
    'aprendida reporte reunion-lunes',
    'Informe para la reunión de los lunes',
    'Ventas de la semana, deuda vencida y pagos por venir.',
    ['Empezá por las ventas de la semana anterior.', 'Cerrá con los cinco clientes que más deben.'],
    { activa: false },
  ),
  createSkill(
    'aprendida reporte ventas-por-hora',
    'Ventas por hora',
    'Abrir las ventas de cada local por franja horaria.',
    ['Agrupá los cupones por local y por hora.'],
    { estado: 'descartada', activa: false },
  ),
  createSkill('auto empresa sociedades', 'Tus sociedades y locales', 'Qué sociedad factura y cobra en cada local.', [
    'Preguntá por la sociedad cuando el pedido no la diga.',
    'No sumes pesos con dólares.',
  ]),
  createSkill(
    'aprendida empresa temporada-escolar',
    'Pedidos de la temporada escolar',
    'Cómo se estimaba la compra de papel de febrero.',
    ['Partí de lo vendido en la temporada anterior.', 'Restá el stock de los depósitos.'],
    { idle: { days: 395, archived: true } },
  ),
]
