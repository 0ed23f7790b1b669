import { randomUUID } from 'node:crypto'
import { foldText } from '#base/text.ts'
import { hasPermission } from '#core/access.ts'
import type { SectionRecord, WidgetRecord } from '#core/api/boardRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { sectionsOf } from '../../board/sections.ts'
import { computeWidgetData, permissionToSee } from '../../board/widgets.ts'
import { sumOf } from '../../company/sums.ts'
import { stateOf } from '../../demo.ts'
import type { Conversation } from '../conversation.ts'
import { formatPercent } from '../recordsForQuestion.ts'
import { offer, type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'
import { askedTreasuryWidget, TREASURY_WIDGET_NAMES } from '../treasuryWidgets.ts'
import { requestedWidget, WIDGET_SUBJECTS } from '../widgetDrafts.ts'

/** The kinds that show the same points, with the words that ask for them. */
const POINT_KINDS: Array<[string, RegExp, string]> = [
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

const placedIn = stateOf((_: Conversation) => ({ id: '' }))

const draftOf = (words: string): WidgetRecord => ({
  ...(askedTreasuryWidget(words) ?? requestedWidget(words)),
  id: randomUUID(),
  posicion: 0,
  seccion_id: '',
})

function mayRead({ session }: ScriptContext, widget: WidgetRecord) {
  const permission = permissionToSee(widget)
  return !permission || hasPermission(session.user.access, permission)
}

const shownWith = ({ demo, session }: ScriptContext, widget: WidgetRecord, section: SectionRecord) => ({
  ...widget,
  seccion: section.titulo,
  datos: computeWidgetData(demo, session, widget),
})

function summary({ total, comparacion }: WidgetPayload, { fuente }: WidgetRecord) {
  if (total == null) return false
  const sum = `En total son **${formatMoney(total, fuente?.moneda ?? 'ARS')}**`
  const earlier = comparacion?.valores ?? []
  const before = sumOf(earlier, (value) => value ?? 0)
  if (!before || earlier.includes(null)) return `${sum}.`
  return `${sum}, ${formatPercent(Math.abs(total - before), before)} ${total < before ? 'menos' : 'más'} que en los mismos días del año pasado.`
}

function* showChart(ask: ScriptContext): Steps {
  const widget = draftOf(ask.words)
  if (!mayRead(ask, widget)) return yield NOT_ALLOWED
  const datos = computeWidgetData(ask.demo, ask.session, widget, { sociedad: ask.request.sociedad })
  yield toolCall('mostrar_grafico', { titulo: widget.titulo }, { widget: { ...widget, datos } }, 1100)
  const mayPlace = hasPermission(ask.session.user.access, 'editar_tablero')
  yield say(summary(datos, widget) || 'Acá lo tenés.', mayPlace && '¿Querés que lo deje en una sección?')
  if (mayPlace) yield offer(`Agregá un widget: ${ask.words}`)
}

function sectionMeant({ demo, session, words, request }: ScriptContext) {
  const sections = sectionsOf(session.organisation, demo)
  const named = sections.find(({ titulo }) =>
    new RegExp(`\\b(a|en|seccion) ${RegExp.escape(foldText(titulo))}`).test(words),
  )
  // The message contains only the title of the open section. If two sections share it, assume that the newer one is
  // open.
  return { named, open: sections.findLast(({ titulo }) => titulo === request.seccion), first: sections[0] }
}

function* placeWidget(ask: ScriptContext): Steps {
  const { named, open, first } = sectionMeant(ask)
  const section = named ?? open ?? first
  if (!section) return yield say('Todavía no hay ninguna sección donde ponerlo. Pedime que cree una.')
  const subject = named ? ask.words.replace(foldText(named.titulo), '') : ask.words
  const widget = { ...draftOf(subject), posicion: section.widgets.length, seccion_id: section.id }
  if (!mayRead(ask, widget)) return yield NOT_ALLOWED
  const result = shownWith(ask, widget, section)
  section.widgets.push(widget)
  placedIn(ask.conversation, ask.demo).id = widget.id
  yield toolCall('agregar_widget', { titulo: widget.titulo, seccion: section.titulo }, result)
  yield say(`Quedó en **${section.titulo}**. Se actualiza solo cuando llegan datos nuevos.`)
}

function* placeHere(ask: ScriptContext): Steps {
  const { named, open } = sectionMeant(ask)
  yield* named || open ? placeWidget(ask) : showChart(ask)
}

/** "Dejalo acá" refers to what the previous question asked for. */
function* placeAnswer(ask: ScriptContext): Steps {
  const questions = ask.conversation.rows.flatMap((row) => (row.role === 'user' ? foldText(row.content) : []))
  const words = `${questions.at(-2)} ${ask.words}`
  if (SUBJECTS.test(words)) yield* placeHere({ ...ask, words })
  else yield say('Eso no lo sé poner en una sección. Probá con «Mostrame acá las ventas por sucursal».')
}

function* changeKind(ask: ScriptContext): Steps {
  const { id } = placedIn(ask.conversation, ask.demo)
  const section = sectionsOf(ask.session.organisation, ask.demo).find(({ widgets }) =>
    widgets.some((each) => each.id === id),
  )
  const widget = section?.widgets.find((each) => each.id === id)
  if (!section || !widget)
    return yield say(
      'Solo puedo cambiar el último widget que agregué en esta conversación, y todavía no agregué ninguno.',
    )
  const target = ask.words.split(/\b(?:a|por|como)\b/).at(-1) ?? ''
  const [kind, , name] = POINT_KINDS.find(([, words]) => words.test(target)) ?? []
  if (!kind || !POINT_KINDS.some(([each]) => each === widget.tipo)) {
    return yield say(`**${widget.titulo}** no se puede mostrar así.`)
  }
  widget.tipo = kind
  yield toolCall('editar_widget', { id, tipo: kind }, shownWith(ask, widget, section))
  yield say(`Listo: **${widget.titulo}** ahora se ve como ${name}.`)
}

export default [
  {
    reads: 'invoices',
    needs: 'ver_facturacion',
    when: /\bgrafic(a (el|las?|los|ventas)|ame|o de)\b|ventas por mes.*(contra|vs|compar).*ano/,
    example: 'Graficá las ventas por mes contra el año pasado.',
    steps: showChart,
  },
  { reads: 'invoices', when: TREASURY_WIDGET_NAMES, example: 'Mostrame el calendario de cobros.', steps: showChart },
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
    steps: placeHere,
  },
  {
    reads: 'invoices',
    needs: 'editar_tablero',
    when: new RegExp(`\\b(agrega|deja|pone)lo (${HERE})\\b`),
    example: 'Dejalo en esta sección.',
    steps: placeAnswer,
  },
  {
    reads: 'invoices',
    needs: 'editar_tablero',
    when: /\b(cambia|pasa)(lo| el widget| ese widget).*(dona|torta|columnas|barras|linea|area|desglose)/,
    example: 'Cambiá el widget a una dona.',
    steps: changeKind,
  },
] satisfies Script[]
