import { randomUUID } from 'node:crypto'
import { foldForSearch } from '#base/text.ts'
import { hasPermission } from '#core/access.ts'
import type { SectionRecord, WidgetRecord } from '#core/api/boardRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { sectionsOf } from '../../board/sections.ts'
import { computeWidgetData, permissionToSee } from '../../board/widgets.ts'
import { sumOf } from '../../company/sums.ts'
import { statePerOwner } from '../../demo.ts'
import type { Conversation } from '../conversation.ts'
import { formatPercent } from '../recordsForQuestion.ts'
import { offer, type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'
import { findRequestedTreasuryWidget, TREASURY_WIDGET_NAMES } from '../treasuryWidgets.ts'
import { findRequestedWidget, WIDGET_SUBJECTS } from '../widgetDrafts.ts'

/** The kinds of widget that can show the same data, with the words that ask for them. */
const INTERCHANGEABLE_KINDS: Array<[string, RegExp, string]> = [
  ['dona', /dona|torta/, 'una dona'],
  ['columnas', /columnas/, 'columnas'],
  ['barras', /barras/, 'barras'],
  ['linea', /linea/, 'una línea'],
  ['area', /\barea/, 'un área'],
  ['desglose', /desglose/, 'un desglose'],
]
const SUBJECTS = new RegExp(`${TREASURY_WIDGET_NAMES.source}|${WIDGET_SUBJECTS.source}`)
const HERE = 'aca|en (esta|la) seccion'
const NOT_ALLOWED = say(
  'Tu acceso no incluye esa información. Si la necesitás, pedile acceso a un administrador de tu empresa.',
)

const lastPlacedWidgetOf = statePerOwner((_: Conversation) => ({ id: '' }))

const createRequestedWidget = (words: string): WidgetRecord => ({
  ...(findRequestedTreasuryWidget(words) ?? findRequestedWidget(words)),
  id: randomUUID(),
  posicion: 0,
  seccion_id: '',
})

function mayReadData({ session }: ScriptContext, widget: WidgetRecord) {
  const permission = permissionToSee(widget)
  return !permission || hasPermission(session.user.access, permission)
}

const createWidgetToolResult = ({ demo, session }: ScriptContext, widget: WidgetRecord, section: SectionRecord) => ({
  ...widget,
  seccion: section.titulo,
  datos: computeWidgetData(demo, session, widget),
})

function totalSentence({ total, comparacion }: WidgetPayload, { fuente }: WidgetRecord) {
  if (total == null) return false
  const sum = `En total son **${formatMoney(total, fuente?.moneda ?? 'ARS')}**`
  const earlier = comparacion?.valores ?? []
  const before = sumOf(earlier, (value) => value ?? 0)
  if (!before || earlier.includes(null)) return `${sum}.`
  return `${sum}, ${formatPercent(Math.abs(total - before), before)} ${total < before ? 'menos' : 'más'} que en los mismos días del año pasado.`
}

function* answerWithChart(context: ScriptContext): Steps {
  const widget = createRequestedWidget(context.words)
  if (!mayReadData(context, widget)) return yield NOT_ALLOWED
  const datos = computeWidgetData(context.demo, context.session, widget, { sociedad: context.request.sociedad })
  yield toolCall('mostrar_grafico', { titulo: widget.titulo }, { widget: { ...widget, datos } }, 1100)
  const mayPlace = hasPermission(context.session.user.access, 'editar_tablero')
  yield say(totalSentence(datos, widget) || 'Acá lo tenés.', mayPlace && '¿Querés que lo deje en una sección?')
  if (mayPlace) yield offer(`Agregá un widget: ${context.words}`)
}

function findSections({ demo, session, words, request }: ScriptContext) {
  const sections = sectionsOf(session.organization, demo)
  const named = sections.find(({ titulo }) =>
    new RegExp(`\\b(a|en|seccion) ${RegExp.escape(foldForSearch(titulo))}`).test(words),
  )
  // The request contains only the title of the open section. If two sections have that title, assume that the newer one
  // is open.
  return { named, open: sections.findLast(({ titulo }) => titulo === request.seccion), first: sections[0] }
}

function* placeWidget(context: ScriptContext): Steps {
  const { named, open, first } = findSections(context)
  const section = named ?? open ?? first
  if (!section) return yield say('Todavía no hay ninguna sección donde ponerlo. Pedime que cree una.')
  const subject = named ? context.words.replace(foldForSearch(named.titulo), '') : context.words
  const widget = { ...createRequestedWidget(subject), posicion: section.widgets.length, seccion_id: section.id }
  if (!mayReadData(context, widget)) return yield NOT_ALLOWED
  const result = createWidgetToolResult(context, widget, section)
  section.widgets.push(widget)
  lastPlacedWidgetOf(context.conversation, context.demo).id = widget.id
  yield toolCall('agregar_widget', { titulo: widget.titulo, seccion: section.titulo }, result)
  yield say(`Quedó en **${section.titulo}**. Se actualiza solo cuando llegan datos nuevos.`)
}

function* placeWidgetHere(context: ScriptContext): Steps {
  const { named, open } = findSections(context)
  yield* named || open ? placeWidget(context) : answerWithChart(context)
}

/** Answers "Dejalo acá": places the widget that the previous question was about. */
function* placePreviousAnswer(context: ScriptContext): Steps {
  const questions = context.conversation.rows.flatMap((row) => (row.role === 'user' ? foldForSearch(row.content) : []))
  const words = `${questions.at(-2)} ${context.words}`
  if (SUBJECTS.test(words)) yield* placeWidgetHere({ ...context, words })
  else yield say('Eso no lo sé poner en una sección. Probá con «Mostrame acá las ventas por sucursal».')
}

function* changeWidgetKind(context: ScriptContext): Steps {
  const { id } = lastPlacedWidgetOf(context.conversation, context.demo)
  const section = sectionsOf(context.session.organization, context.demo).find(({ widgets }) =>
    widgets.some((each) => each.id === id),
  )
  const widget = section?.widgets.find((each) => each.id === id)
  if (!section || !widget)
    return yield say(
      'Solo puedo cambiar el último widget que agregué en esta conversación, y todavía no agregué ninguno.',
    )
  const target = context.words.split(/\b(?:a|por|como)\b/).at(-1) ?? ''
  const [kind, , name] = INTERCHANGEABLE_KINDS.find(([, words]) => words.test(target)) ?? []
  if (!kind || !INTERCHANGEABLE_KINDS.some(([each]) => each === widget.tipo)) {
    return yield say(`**${widget.titulo}** no se puede mostrar así.`)
  }
  widget.tipo = kind
  yield toolCall('editar_widget', { id, tipo: kind }, createWidgetToolResult(context, widget, section))
  yield say(`Listo: **${widget.titulo}** ahora se ve como ${name}.`)
}

export default [
  {
    reads: 'invoices',
    needs: 'ver_facturacion',
    when: /\bgrafic(a (el|las?|los|ventas)|ame|o de)\b|ventas por mes.*(contra|vs|compar).*ano/,
    example: 'Graficá las ventas por mes contra el año pasado.',
    steps: answerWithChart,
  },
  {
    reads: 'invoices',
    when: TREASURY_WIDGET_NAMES,
    example: 'Mostrame el calendario de cobros.',
    steps: answerWithChart,
  },
  {
    reads: 'invoices',
    needs: 'editar_tablero',
    when: /\b(agrega|suma|pone)(me)? un widget.*/,
    example: 'Agregá un widget de ventas por sucursal a Ventas y cobros.',
    steps: placeWidget,
  },
  {
    reads: 'invoices',
    needs: 'editar_tablero',
    when: new RegExp(
      `^(?=.*(${SUBJECTS.source})).*\\b((agrega|pone)(me)? (el|las?|los)|(agrega|mostra|pone|quiero).*\\b(${HERE}))\\b.*`,
    ),
    example: 'Mostrame acá las ventas por sucursal.',
    steps: placeWidgetHere,
  },
  {
    reads: 'invoices',
    needs: 'editar_tablero',
    when: new RegExp(`\\b(agrega|deja|pone)lo (${HERE})\\b`),
    example: 'Dejalo en esta sección.',
    steps: placePreviousAnswer,
  },
  {
    reads: 'invoices',
    needs: 'editar_tablero',
    when: /\b(cambia|pasa)(lo| el widget| ese widget).*(dona|torta|columnas|barras|linea|area|desglose)/,
    example: 'Cambiá el widget a una dona.',
    steps: changeWidgetKind,
  },
] satisfies Script[]
