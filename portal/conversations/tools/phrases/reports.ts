/*
 * Maps tool names to the sentences shown for a call, in Spanish, English and Portuguese; that
 * order is fixed because the language is picked by position. `done` describes a finished call and
 * `running` one in progress. Entries that use the call's arguments are functions that destructure
 * them, so they need an object even when the call had none. Rendering closes the gaps that missing
 * arguments leave, so the templates don't guard against stray spaces.
 */
import { quoteArg, type ToolPhrases } from '../phrase.ts'

/** Sentences for the tools that create files, pictures and charts. */
export const REPORT_PHRASES: ToolPhrases = {
  generar_excel: {
    // Only the exact value `csv` selects the CSV words; a missing or different `formato` reads as
    // Excel. Without `nombre` the sentence simply ends at "Armé el Excel".
    done: ({ formato, nombre }) =>
      formato === 'csv'
        ? [
            `Armé el CSV ${quoteArg(nombre)}`,
            `We built the CSV ${quoteArg(nombre)}`,
            `Montei o CSV ${quoteArg(nombre)}`,
          ]
        : [
            `Armé el Excel ${quoteArg(nombre)}`,
            `We built the Excel file ${quoteArg(nombre)}`,
            `Montei o Excel ${quoteArg(nombre)}`,
          ],
    // Tests `formato` the same way as `done`, so a call doesn't switch from CSV to Excel when it
    // finishes.
    running: ({ formato }) =>
      formato === 'csv'
        ? ['Armando el CSV', 'Building the CSV', 'Montando o CSV']
        : ['Armando el Excel', 'Building the Excel file', 'Montando o Excel'],
  },
  generar_pdf: {
    done: ({ titulo }) => [
      `Armé el informe ${quoteArg(titulo)}`,
      `We built the report ${quoteArg(titulo)}`,
      `Montei o relatório ${quoteArg(titulo)}`,
    ],
    running: ['Armando el informe', 'Building the report', 'Montando o relatório'],
  },
  generar_word: {
    done: ['Armé el documento de Word', 'We built the Word document', 'Montei o documento do Word'],
    running: ['Armando el documento de Word', 'Building the Word document', 'Montando o documento do Word'],
  },
  generar_presentacion: {
    done: ['Armé la presentación', 'We built the presentation', 'Montei a apresentação'],
    running: ['Armando la presentación', 'Building the presentation', 'Montando a apresentação'],
  },
  generar_imagen: {
    done: ['Creé la imagen', 'We created the image', 'Criei a imagem'],
    running: ['Creando la imagen', 'Creating the image', 'Criando a imagem'],
  },
  mostrar_grafico: {
    done: ['Armé el gráfico', 'We built the chart', 'Montei o gráfico'],
    running: ['Armando el gráfico', 'Building the chart', 'Montando o gráfico'],
  },
  revisar_grafico: {
    done: ['Revisé cómo se ve el gráfico', 'We checked how the chart looks', 'Conferi como ficou o gráfico'],
    running: ['Revisando cómo se ve el gráfico', 'Checking how the chart looks', 'Conferindo como ficou o gráfico'],
  },
  entregar_archivo: {
    // `||` lets an empty `nombre` fall through to `ruta`. With neither, the noun still carries the
    // sentence: "We got the file ready".
    done: ({ nombre, ruta }) => [
      `Dejé listo el archivo ${quoteArg(nombre || ruta)}`,
      `We got the file ${quoteArg(nombre || ruta)} ready`,
      `Deixei pronto o arquivo ${quoteArg(nombre || ruta)}`,
    ],
    running: ['Preparando el archivo', 'Preparing the file', 'Preparando o arquivo'],
  },
  guardar_formato: {
    // The fallback keeps an object for the first verb. Without it, a missing `descripcion` would
    // give "We built and saved the layout for next time".
    done: ({ descripcion }) => [
      `Armé ${quoteArg(descripcion, 'el archivo')} y guardé el formato para la próxima`,
      `We built ${quoteArg(descripcion, 'the file')} and saved the layout for next time`,
      `Montei ${quoteArg(descripcion, 'o arquivo')} e salvei o formato para a próxima`,
    ],
    running: [
      'Armando el archivo y guardando su formato',
      'Building the file and saving its layout',
      'Montando o arquivo e salvando o formato',
    ],
  },
  usar_formato: {
    done: [
      'Armé el archivo con el formato guardado',
      'We built the file with the saved layout',
      'Montei o arquivo com o formato salvo',
    ],
    running: [
      'Armando el archivo con el formato guardado',
      'Building the file with the saved layout',
      'Montando o arquivo com o formato salvo',
    ],
  },
  programar_informe: {
    // The quoted name is the verb's whole object, so a nameless call needs the fallback; a bare
    // "Programé" would fail the sentence test.
    done: ({ nombre }) => [
      `Programé ${quoteArg(nombre, 'un informe')}`,
      `We scheduled ${quoteArg(nombre, 'a report')}`,
      `Programei ${quoteArg(nombre, 'um relatório')}`,
    ],
    running: ['Programando el informe', 'Scheduling the report', 'Programando o relatório'],
  },
}
