import { formatFileSize } from '#locale/formatNumbers.ts'
import { FIRST_STEPS, findBestScript, hasRecords, interpretMessage, isAllowedRequest } from '../chooseScript.ts'
import type { Upload } from '../conversation.ts'
import { screenLinksFor } from '../guideAreas.ts'
import { pluralize } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, say, toolCall } from '../script.ts'

const EXAMPLES = [
  '¿Quiénes nos deben facturas vencidas?',
  '¿Cuánto vendimos el mes pasado?',
  '¿Cuánta plata hay en los bancos?',
  '¿Qué productos tienen poco stock?',
  '¿Cuánto les debemos a los proveedores?',
  '¿Cómo viene el IVA de este mes?',
  'Ayudame con el cierre del mes',
  '¿Qué documentos leíste?',
  'Quiero sumar una conexión',
  '¿A cuánto está el dólar hoy?',
  'Mostrame cómo citás tus fuentes',
]

const INVOICE_LISTING = 'Prepará las facturas de esta planilla.'

/** Whether the file contains text, whose lines can be counted. */
const isTextFile = (name: string) => /\.(csv|tsv|txt|md|json|xml|log)$/i.test(name)

function describeUpload({ name, size, bytes }: Upload): string {
  const lines = isTextFile(name) && pluralize(new TextDecoder().decode(bytes).trimEnd().split('\n').length, 'línea')
  return `- \`${name}\`: ${[formatFileSize(size), lines].filter(Boolean).join(', ')}`
}

/** Suggests questions that the user may ask and for which there is data. */
function suggestQuestions(context: ScriptContext, introduction: string) {
  if (!hasRecords(context)) return FIRST_STEPS
  const hasAnswer = (question: string) => {
    const { reads } = findBestScript(interpretMessage(question))
    return isAllowedRequest(context.session, question) && (!reads || hasRecords(context, reads))
  }
  return `${introduction}\n\n${EXAMPLES.filter(hasAnswer)
    .map((question) => `- ${question}`)
    .join('\n')}`
}

function* answerAnythingElse(context: ScriptContext) {
  const { uploads } = context
  for (const { id, name } of uploads) {
    if (isTextFile(name)) yield toolCall('ver_archivo', { archivo: id, nombre: name }, { nombre: name }, 700)
  }
  const screenLinks = screenLinksFor(context)
  if (uploads.length)
    yield say(
      `Guardé en esta conversación ${pluralize(uploads.length, 'archivo')}:`,
      uploads.map(describeUpload).join('\n'),
      'Soy el asistente de la demostración y no leo su contenido. En tu empresa, BRIVOK sí lo lee.',
      uploads.some(({ table }) => table) &&
        isAllowedRequest(context.session, INVOICE_LISTING) &&
        `Si es una planilla de ventas, puedo preparar las facturas: pedime «${INVOICE_LISTING}» o elegila en [Importar archivos](/facturacion?tab=imports), bajo **Archivo**.`,
    )
  else if (screenLinks) yield say(screenLinks, 'Si buscabas otra cosa, preguntame «¿Qué podés hacer?».')
  else
    yield say(
      'Eso no lo sé responder: soy el asistente de la demostración y solo consulto los datos de la empresa.',
      suggestQuestions(context, 'Probá con alguno de estos pedidos:'),
    )
}

export default [
  {
    priority: 5,
    when: /^\W*(emiti|envia|manda|borra|elimina|transferi|paga|anula|carga|crea|registra|cerra|pedi|cobra|llama|cambia|modifica|subi|aumenta)(r|le|les|me)?\b/,
    example: 'Transferí el saldo del banco.',
    steps: (context) => [
      say(
        'Eso no lo puedo hacer desde la demostración, así que **no cambié ni envié nada**.',
        screenLinksFor(context),
        suggestQuestions(context, 'Sí puedo consultar los datos y hacer cálculos:'),
      ),
    ],
  },
  { priority: 0, when: /^/, takesFiles: true, example: '¿Quién ganó el partido?', steps: answerAnythingElse },
  {
    when: /^\W*(hola|buen(as|os)?( dias?| tardes| noches)?|hello|hi|ola)\W*$|quien sos/,
    example: 'Buen día',
    steps: (context) => [
      say(
        `Hola, ${context.session.user.name.split(' ')[0]}.`,
        suggestQuestions(context, 'Puedo consultar los datos de la empresa. Por ejemplo:'),
      ),
    ],
  },
  {
    when: /^\W*(muchas |no,? )?(gracias|thanks|obrigad[oa])\W*$/,
    example: 'Muchas gracias',
    steps: [say('De nada. Acá estoy si necesitás algo más.')],
  },
] satisfies Script[]
