/*
 * Prepares the past conversations that a sample organization starts with.
 * `createSampleConversations` first makes conversations without messages, each with a
 * `createHistory` callback that `loadHistory` runs later. The callback sends the sample's
 * questions through the same script choice and `playTurn` as a real message, but with a simulated
 * clock. The questions must be played in order, because a reply such as "Sí, dale." gets its
 * meaning from the offer stored in the conversation.
 */
import { addDays, addMonths, businessToday, DAY_MS, HOUR_MS, monthOf } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import type { Organization, Session } from '../accounts.ts'
import { companyOf } from '../company/company.ts'
import type { Demo } from '../demo.ts'
import { sampleUploads } from '../files/sampleUploads.ts'
import { chooseScript, interpretMessage, stepsOf } from './chooseScript.ts'
import { type Conversation, newConversation } from './conversation.ts'
import { monthName } from './periods.ts'
import { playTurn } from './turn.ts'

/**
 * Two minutes between the starts of consecutive questions, unless a sample sets another gap.
 */
const TURN_MS = 120_000
/**
 * Sets both the number of daily questions and how many days ago the first one was asked, so the
 * last one falls one day before now.
 */
const DIARY_DAYS = 200

/**
 * `hoursAgo` counts back from now to the first question and may be a fraction: 0.3 is 18 minutes.
 * All texts after the title are questions of the same conversation.
 */
type Sample = [id: string, hoursAgo: number, title: string, ...questions: string[]]

function listSampleQuestions(today: string): Sample[] {
  // The current and the previous month, so that the titles and questions stay recent whenever the
  // demonstration runs.
  const [month, last] = [monthName(monthOf(today)), monthName(addMonths(monthOf(today), -1))]
  return [
    [
      'vencidas',
      0.3,
      'Facturas vencidas de clientes',
      '¿Quiénes nos deben facturas vencidas? Hoy quiero llamar a los que más deben.',
      'Sí, para los cuatro.',
    ],
    ['conciliar', 3, `Conciliar Banco Galicia de ${last}`, `Conciliá el Banco Galicia de ${last}.`],
    ['precios', 5, 'Precios de la lista mayorista', '¿Cómo quedan los precios de la lista si los subo un 6 %?'],
    ['iva', 25, `IVA de ${last}: qué falta cargar`, `¿Cómo viene el IVA de ${last}? ¿Falta cargar algo?`],
    [
      'nota-de-credito',
      29,
      'Nota de crédito para Textil Once',
      'Textil Once devuelve parte del último pedido. ¿De cuánto sería la nota de crédito?',
    ],
    [
      'comisiones',
      74,
      'Comisiones de tarjetas por sucursal',
      `¿Cuánto pesan las comisiones de tarjetas en cada sucursal? Tomá ${last}.`,
    ],
    ['cheques', 99, `Cheques que vencen en ${month}`, `¿Qué cheques vencen en ${month}?`],
    [
      'presupuesto',
      122,
      'Presupuesto de los próximos seis meses',
      'Armame una base de presupuesto para los próximos seis meses.',
    ],
    [
      'proveedores',
      146,
      'Proveedores sin factura',
      '¿Hay proveedores sin factura por lo que recibimos?',
      '¿Y cuánto les debemos a los proveedores?',
    ],
    [
      'informe',
      7 * 24,
      `Informe de ventas de ${last}`,
      `Armame una planilla con las ventas de ${last}.`,
      'Sí, dale.',
      `Ahora una presentación de las ventas de ${last}.`,
      'Y un PDF con las facturas por cobrar.',
    ],
    [
      'material',
      9 * 24,
      'Material para los clientes',
      'Exportá la lista de precios en CSV.',
      'Pasame el catálogo en texto.',
      'Escribí una carta para los clientes.',
      'Generá una imagen para la portada.',
    ],
    ['sueldos', 15 * 24, 'Sueldos y aguinaldo', '¿Nos alcanza para los sueldos y el aguinaldo?'],
    ['rentabilidad', 22 * 24, 'Rentabilidad por línea', `¿Qué rentabilidad dejó cada línea en ${last}?`],
  ]
}

/**
 * Creates a question and its answer in the past, without delays. If the sample has files, they are attached to this
 * question.
 */
function createPastAnswer(demo: Demo, session: Session, conversation: Conversation, text: string, at: number) {
  // Read at each question, so the files must be in the conversation before the first one is
  // played.
  const { uploads } = conversation
  // Turns a "yes" into the request that the previous answer offered. Other messages keep their own
  // words.
  const words = interpretMessage(text, conversation.offer)
  // `today` comes from the time of the question, not from the present, so words such as "este mes"
  // are relative to that day.
  const context = { demo, session, conversation, request: { text }, words, uploads, today: businessToday(at) }
  // Waits move this clock forward and do not pause the program. `playTurn` reads it through the
  // callback, so what follows a wait of 1200 ms is 1.2 seconds later.
  let clock = at
  for (const event of playTurn(context, stepsOf(chooseScript(context), context), () => clock)) {
    if (event.type === 'wait') clock += event.ms
  }
}

/**
 * Returns the administrator's past conversations. Each answer uses the data of its day. The messages are created when
 * the user opens the conversation.
 */
export function createSampleConversations(demo: Demo, organization: Organization): Conversation[] {
  const user = demo.users.find((known) => known.organization === organization && known.role === 'admin')
  // Without an administrator there is no owner for the conversations, so the organization starts
  // with none.
  if (!user) return []
  // The scripts check permissions against this session, so the administrator's access decides what
  // the past answers contain.
  const session = { id: '', user, organization, company: null }

  // `questions` is a function so that its work, such as adding files or building hundreds of
  // texts, waits until the history is needed.
  function createSample(startedAt: number, fields: Partial<Conversation>, questions: () => string[], gapMs = TURN_MS) {
    // A fixed `id` in `fields` replaces the random one, so the address of a sample does not change
    // between runs.
    const conversation = newConversation(session.user, startedAt, fields)
    conversation.createHistory = () => {
      // The third question of a sample with the default gap starts four minutes after the first.
      for (const [turn, text] of questions().entries()) {
        createPastAnswer(demo, session, conversation, text, startedAt + turn * gapMs)
      }
    }
    return conversation
  }

  const now = demo.now()
  // Only the price list conversation is shared. The others are visible to their owner alone.
  const conversations = listSampleQuestions(demo.today()).map(([id, hoursAgo, title, ...questions]) =>
    createSample(Math.round(now - hoursAgo * HOUR_MS), { id, title, shared: id === 'precios' }, () => questions),
  )
  const attached = createSample(now - 11 * DAY_MS, { id: 'adjuntos', title: 'Conteo y cotización de papel' }, () => {
    // Runs before the first question is played, because `questions()` is evaluated before the loop
    // starts. `attached` already has its value by then, since the callback runs only when the
    // history is loaded.
    attached.uploads = sampleUploads(companyOf(organization, demo).trade)
    return ['Guardá el conteo y la cotización.']
  })
  // This conversation has four hundred messages, to try paging and long conversations.
  const dailyQuestions = () =>
    Array.from({ length: DIARY_DAYS }, (_, day) => {
      // Each question asks about the day before it was asked. The first is asked 200 days ago and
      // names day 201, and the last is asked one day ago and names day 2.
      const dayBefore = addDays(businessToday(now), day - DIARY_DAYS - 1)
      return `¿Cuánto vendimos el ${formatDate(dayBefore)}?`
    })
  const diary = createSample(
    now - DIARY_DAYS * DAY_MS,
    { id: 'diario', title: 'Ventas día por día', hasNoFiles: true },
    dailyQuestions,
    DAY_MS,
  )
  return [...conversations, attached, diary]
}
