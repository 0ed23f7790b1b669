// Requests from the assistant at the bottom of a screen.
import { parseCsv } from '#locale/parseCsv.ts'
import { sectionsOf } from '../../board/sections.ts'
import { pluralize } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

function* describeScreen({ demo, session, request: { seccion, contexto } }: ScriptContext): Steps {
  if (!seccion)
    return yield say('Desde el chat no veo ninguna pantalla. Preguntame desde el pie de la que te interesa.')
  const section = sectionsOf(session.organisation, demo).find(({ titulo }) => titulo === seccion)
  const { texto, selecciones = [] } = typeof contexto === 'object' ? contexto : { texto: contexto }
  if (section) yield toolCall('ver_tablero', { seccion }, { widgets: section.widgets.length })
  yield say(
    `Estás en **${seccion}**.`,
    texto && `La pantalla me cuenta esto: ${texto}.`,
    selecciones.length && `Tenés abierta la conciliación ${selecciones.map(({ corrida }) => corrida).join(' y ')}.`,
    section && `La sección tiene ${pluralize(section.widgets.length, 'widget')}:`,
    section?.widgets.map(({ titulo, pestana }) => `- ${titulo}${pestana ? ` (${pestana})` : ''}`).join('\n'),
  )
}

function* readImport({ uploads }: ScriptContext): Steps {
  if (!uploads.length) return yield say('No me llegó ningún archivo. Elegilo con el botón de importar de la sección.')
  const lines: string[] = []
  for (const { id, name, bytes } of uploads) {
    if (/\.(csv|tsv|txt)$/i.test(name)) {
      const [columnas = [], ...rows] = parseCsv(bytes)
      yield toolCall('ver_archivo', { archivo: id, nombre: name }, { nombre: name, columnas, filas: rows.length })
      lines.push(`- **${name}** tiene ${pluralize(rows.length, 'fila')}, con estas columnas: ${columnas.join(', ')}.`)
    } else lines.push(`- **${name}** llegó entero (${pluralize(bytes.length, 'byte')}), pero acá solo leo planillas.`)
  }
  yield say(
    lines.join('\n'),
    'En la demostración leo el archivo, pero no lo cargo: las cifras de la sección no cambian.',
  )
}

export default [
  {
    when: /que (estoy (viendo|mirando)|(muestra|hay en) esta (pantalla|seccion))|en que pantalla estoy/,
    example: '¿Qué estoy viendo?',
    steps: describeScreen,
  },
  {
    // The file's name may contain words that other scripts match.
    priority: 20,
    takesFiles: true,
    when: /^(quiero importar este archivo|i want to import this file|quero importar este arquivo)/,
    example: 'Quiero importar este archivo acá (ventas.csv).',
    steps: readImport,
  },
] satisfies Script[]
