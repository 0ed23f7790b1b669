import { inboxOf, problemsOf, type ReceivedDocument } from '../../areas/documents/inbox.ts'
import { documentView } from '../../areas/documents/views.ts'
import { centsToUnits } from '../../routes/units.ts'
import { pluralize, recordsForQuestion } from '../recordsForQuestion.ts'
import { offer, type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

/**
 * The limit applies after the sort by problems, so an old faulty document can push a newer sound
 * one out of the list.
 */
const LATEST = 6

const toDocumentRecord = (document: ReceivedDocument, { session }: ScriptContext) => ({
  ...documentView(document, session.organization),
  moneda: 'ARS',
})

/** Returns the latest documents. Those that need a review come first, even if they are older. */
function findLatestDocuments(context: ScriptContext, isWanted: (document: ReceivedDocument) => boolean = () => true) {
  // Both filters come before reverse, so reverse and sort work on a new array and not on the
  // inbox's own list. The sort is stable, so documents with equally many problems keep the
  // reversed order. Stored problem counts of 0, 2, 0, 1 come out as the second, fourth, third and
  // first document.
  const { documents } = inboxOf(context.session.organization, context.demo)
  const bills = recordsForQuestion(context)
    .filterVisible(documents)
    .filter(isWanted)
    .reverse()
    .sort((a, b) => problemsOf(b).length - problemsOf(a).length)
    .slice(0, LATEST)
  // The counts cover only the documents in the answer, not the whole inbox. Six bills of which two
  // have problems give faulty 2 and sound 4.
  const faulty = bills.filter((bill) => problemsOf(bill).length).length
  const verdict = faulty
    ? `Para revisar: **${pluralize(faulty, 'factura')}**, al principio de la lista.`
    : 'No hay nada para revisar.'
  return { bills, faulty, sound: bills.length - faulty, verdict }
}

const isExpense = ({ kind }: ReceivedDocument) => kind !== 'proveedores'

function* answerDocumentList(context: ScriptContext): Steps {
  const { bills, verdict } = findLatestDocuments(context)
  yield toolCall(
    'listar_documentos',
    {},
    bills.map((bill) => toDocumentRecord(bill, context)),
  )
  yield say(verdict)
}

function* answerReadDocuments(context: ScriptContext): Steps {
  const { bills, faulty, sound, verdict } = findLatestDocuments(context, isExpense)
  yield toolCall(
    'guardar_documentos',
    {},
    {
      documentos: bills.map((bill) => toDocumentRecord(bill, context)),
      leidos: bills.length,
      validos: sound,
      con_errores: faulty,
    },
    1800,
  )
  yield say(`${verdict} ¿Simulo el envío al sistema de gestión?`)
  // Without accents and capitals, this text must match the pattern of simulateSending below, or
  // accepting the offer would not reach that script.
  yield offer('Simulá el envío de los documentos')
}

/**
 * Line numbers start at 1, and each line repeats the document's number, which ties it to its
 * header.
 */
const toPreviewRecord = ({ issuer, number, date, totalCents, lines }: ReceivedDocument) => ({
  cabecera: {
    PROVEEDOR: { NOMBRE: issuer.name, CUIT: issuer.taxId },
    NUMERO: number,
    FECHA: date,
    MONEDA: 'ARS',
    TOTAL: centsToUnits(totalCents),
  },
  lineas: lines.map(({ description, cents }, index) => ({
    LINEA: index + 1,
    NUMERO: number,
    CONCEPTO: description,
    IMPORTE: centsToUnits(cents),
  })),
})

function* simulateSending(context: ScriptContext): Steps {
  const { bills, faulty, sound } = findLatestDocuments(context, isExpense)
  const { destinations } = inboxOf(context.session.organization, context.demo)
  // Prefers the first destination that does not really send, and falls back to the first of the
  // list. An empty list leaves this undefined, and the script ends before any tool call.
  const destino = (destinations.find(({ envio_real }) => !envio_real) ?? destinations[0])?.nombre
  if (!destino)
    return yield say(
      'Todavía no hay ningún sistema al que mandar los documentos. Un administrador lo puede agregar en **Configuración › Documentos**.',
    )
  // The choice here rests on valido from the document's view, while listos and omitidos are
  // counted with problemsOf. The two must agree for the totals to match this list.
  const detalle = bills.map((bill) => {
    const { emisor, numero, valido, errores } = toDocumentRecord(bill, context)
    return valido
      ? { emisor, numero, estado: 'simulado', vista_previa: toPreviewRecord(bill) }
      : { emisor, numero, estado: 'omitido', detalle: errores.join(' ') }
  })
  yield toolCall(
    'enviar_documentos',
    { destino },
    { destino, simulado: true, listos: sound, omitidos: faulty, detalle },
    1400,
  )
  yield say('Fue una simulación: **no mandé nada**.')
}

const documents = { needs: 'ver_documentos' } as const

export default [
  { ...documents, when: /documentos (leiste|leidos)/, example: '¿Qué documentos leíste?', steps: answerDocumentList },
  {
    ...documents,
    when: /\blee\w* las (ultimas )?facturas/,
    example: 'Leé las últimas facturas de servicios.',
    steps: answerReadDocuments,
  },
  {
    ...documents,
    when: /simul\w+ el envio de (los )?documentos/,
    example: 'Simulá el envío de los documentos al sistema de gestión.',
    steps: simulateSending,
  },
] satisfies Script[]
