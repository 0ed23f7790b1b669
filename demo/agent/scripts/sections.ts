/*
 * Adds a section to the user's board, either built from a subject named in the request or copied
 * from a template. Both generators find a match first and end with an explanation if there is
 * none. They then call addSection, report the result as a tool call, and yield CHECKING before the
 * final sentence, so the answer is still running when the section already exists.
 */
import { capitalize, foldForSearch } from '#base/text.ts'
import { hasPermission } from '#core/access.ts'
import { widgetDraft } from '../../board/drafts.ts'
import { addSection } from '../../board/sections.ts'
import { templatesOf } from '../../board/templates.ts'
import { permissionForOrigin } from '../../figures/facts.ts'
import { type Script, type ScriptContext, type Steps, say, think, toolCall } from '../script.ts'

/**
 * The subjects that a new section can show. Each has the words that ask for it, the section's name and icon, the kind
 * of records, and how they are grouped.
 */
const SUBJECTS: Array<[when: RegExp, name: string, icono: string, origen: string, agrupar: string, by: string]> = [
  [/gasto|servicio|proveedor/, 'gastos', 'proveedores', 'facturas', 'plataforma', 'proveedor'],
  [/factura|cliente/, 'facturación', 'recibo', 'facturacion', 'cliente', 'cliente'],
  [/impuesto|retencion/, 'impuestos descontados', 'impuestos', 'impuestos', 'familia', 'impuesto'],
  [/liquidacion/, 'liquidaciones', 'billetera', 'liquidaciones', 'plataforma', 'procesadora'],
  [/venta|tarjeta|sucursal/, 'ventas con tarjeta', 'ventas', 'ventas', 'comercio', 'sucursal'],
]

/** A step that keeps the answer running for a moment, because the portal opens a new section only during an answer. */
const CHECKING = think('Reviso que todo tenga datos.', 1500)

function* answerWithSection({ demo, session, words }: ScriptContext): Steps {
  // The first matching row wins, so the order of SUBJECTS matters. "Facturas de proveedores"
  // matches the first two rows and becomes an expense section, and "gastos por sucursal" does not
  // reach the card sales.
  const subject = SUBJECTS.find(([when]) => when.test(words))
  if (!subject) {
    return yield say(
      'Puedo armar una sección de ventas, liquidaciones, facturación, gastos o impuestos. Pedime «Creá una sección de gastos», por ejemplo.',
    )
  }
  const [, name, icono, origen, agrupar, by] = subject
  // An origin without a permission is open to whoever may edit the board. The check comes before
  // addSection, so a refusal leaves the board unchanged.
  const permission = permissionForOrigin(origen)
  if (permission && !hasPermission(session.user.access, permission))
    return yield say(`Tu acceso no incluye los datos de ${name}.`)
  const titulo = capitalize(name)
  // The widgets share this source and override only what differs, so they all cover the same
  // records and period. A change of period here applies to the whole section.
  const source = { origen, metrica: 'bruto', periodo: '90d' }
  const widgets = [
    widgetDraft(6, 'kpi', 'Total del período', source),
    widgetDraft(6, 'kpi', 'Registros', { ...source, metrica: 'cantidad' }),
    widgetDraft(6, 'columnas', 'Por semana', { ...source, agrupar: 'semana' }),
    widgetDraft(6, 'barras', `Por ${by}`, { ...source, agrupar }),
    widgetDraft(12, 'tabla', 'Detalle', source),
  ]
  const resumen = `Cómo vienen los números, por semana y por ${by}.`
  // The id reported below is the one that addSection returns, not the one passed in. The section
  // is added before the first step is yielded.
  const { id } = addSection(demo, session.organization, { section: { id: '', titulo, icono, resumen, widgets } })
  yield toolCall('crear_seccion', { titulo }, { id, titulo, resumen }, 1200)
  yield CHECKING
  yield say(`Listo: **${titulo}** ya está en tu menú, con el total, su evolución y el detalle.`)
}

function* installTemplate({ demo, session: { organization }, words }: ScriptContext): Steps {
  const templates = templatesOf(demo, organization)
  // Titles are folded in the same way as the words, so capitals and accents do not matter. The
  // whole title must appear: "instala la plantilla gastos fijos" finds "Gastos fijos", but
  // "gastos" alone does not. If several titles appear, the first template in the list wins.
  const named = templates.find(({ section }) => words.includes(foldForSearch(section.titulo)))
  if (!named) {
    const list = templates.map(({ section }) => `- ${section.titulo}`).join('\n')
    return yield say('No encontré esa plantilla. Estas son las que hay:', list)
  }
  const { id, titulo, resumen } = addSection(demo, organization, named)
  // Two ids are involved: the argument names the template, and the result names the section made
  // from it.
  yield toolCall('instalar_plantilla', { id: named.template.id, titulo }, { seccion: { id, titulo, resumen } })
  yield CHECKING
  yield say(`Agregué **${titulo}** a tu menú. Ya muestra tus datos.`)
}

/**
 * The patterns are written without accents, unlike the examples, so they need folded text. The
 * optional "me" accepts both "crea una seccion" and "creame una seccion".
 */
export default [
  {
    reads: 'invoices',
    needs: 'editar_tablero',
    when: /\b(crea|arma|hace)(me)? una seccion.*/,
    example: 'Creá una sección de ventas con tarjeta.',
    steps: answerWithSection,
  },
  {
    needs: 'editar_tablero',
    when: /\b(instala|agrega|usa)(me)? (la|una) plantilla.*/,
    example: 'Instalá la plantilla Gastos fijos.',
    steps: installTemplate,
  },
] satisfies Script[]
