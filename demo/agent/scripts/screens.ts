// Answers to requests from the assistant at the bottom of a screen.
import { formatFileSize } from '#locale/formatNumbers.ts'
import { parseCsvText } from '#locale/parseCsv.ts'
import { sectionsOf } from '../../board/sections.ts'
import { pluralize } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

/**
 * Describes the screen from what the request brings and, if the title belongs to a section of the
 * board, from that section's widgets.
 */
function* describeScreen({ demo, session, request: { seccion, contexto } }: ScriptContext): Steps {
  if (!seccion)
    return yield say('Desde el chat no veo tus pantallas. Abrí la que te interesa y preguntame ahí, abajo de todo.')
  // The title must match exactly. For a screen that is not in the board this stays undefined, and
  // the answer uses only the text that came with the request.
  const section = sectionsOf(session.organization, demo).find(({ titulo }) => titulo === seccion)
  // The context may be an object or plain text. Both become the same shape, and selecciones is an
  // empty list when it is not given.
  const { texto, selecciones = [] } = typeof contexto === 'object' ? contexto : { texto: contexto }
  if (section) yield toolCall('ver_tablero', { seccion }, { widgets: section.widgets.length })
  yield say(
    `Estás en **${seccion}**.`,
    texto && `La pantalla muestra esto: ${texto}.`,
    selecciones.length && `Tenés ${pluralize(selecciones.length, 'conciliación abierta', 'conciliaciones abiertas')}.`,
    section && 'En esta sección hay:',
    section?.widgets.map(({ titulo, pestana }) => `- ${titulo}${pestana ? ` (${pestana})` : ''}`).join('\n'),
  )
}

/**
 * Reads each uploaded file and tells what it holds, without storing anything from it.
 */
function* describeImport({ uploads }: ScriptContext): Steps {
  if (!uploads.length) return yield say('No me llegó ningún archivo. Elegilo con el botón de importar de la sección.')
  // One line per file is collected here, so that several files get a single message after their
  // tool calls.
  const lines: string[] = []
  for (const { id, name, bytes } of uploads) {
    if (/\.(csv|tsv|txt)$/i.test(name)) {
      // The first row is taken as the header and not counted, so a header with three rows below it
      // gives 3. If the parser returns no rows, the columns are an empty list and the count is 0.
      const [columnas = [], ...rows] = parseCsvText(bytes)
      yield toolCall('ver_archivo', { archivo: id, nombre: name }, { nombre: name, columnas, filas: rows.length })
      lines.push(`- **${name}** tiene ${pluralize(rows.length, 'fila')}, con estas columnas: ${columnas.join(', ')}.`)
    } else lines.push(`- **${name}** llegó completo (${formatFileSize(bytes.length)}), pero acá solo leo planillas.`)
  }
  yield say(
    lines.join('\n'),
    'En la demostración leo el archivo, pero no lo cargo: los números de la sección no cambian.',
  )
}

/**
 * The import pattern is anchored to the start of the message, so a question that mentions
 * importing later on does not match. It accepts the request in Spanish, English and Portuguese.
 */
export default [
  {
    when: /que (estoy (viendo|mirando)|(muestra|hay en) esta (pantalla|seccion))|en que pantalla estoy/,
    example: '¿Qué estoy viendo?',
    steps: describeScreen,
  },
  {
    // Use a high priority, because the file's name may contain words that other scripts match.
    priority: 20,
    takesFiles: true,
    when: /^(quiero importar este archivo|i want to import this file|quero importar este arquivo)/,
    example: 'Quiero importar este archivo acá (ventas.csv).',
    steps: describeImport,
  },
] satisfies Script[]
