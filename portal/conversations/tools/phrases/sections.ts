/*
 * Supplies the three-language sentences for work on boards, canvases, templates, data tables,
 * their sources, automatic flows and approvals. Where a noun stands beside the quoted argument, a
 * missing value just closes up; where the verb takes the value directly, the template passes a
 * fallback in the same language. Some tools name their object in both tenses, others only once
 * finished. The table is merged with the other subject tables into maps keyed by tool name, so a
 * key repeated in a later table would replace the one here.
 */
import { quoteArg, type ToolPhrases } from '../phrase.ts'

/** Sentences for the tools that manage sections, widgets, templates and the company's own data objects. */
export const SECTION_PHRASES: ToolPhrases = {
  ver_tablero: {
    done: ['Revisé tu tablero', 'We reviewed your boards', 'Conferi seu painel'],
    running: ['Revisando tu tablero', 'Reviewing your boards', 'Conferindo seu painel'],
  },
  crear_seccion: {
    // English puts the title before its noun, so a missing `titulo` leaves two spaces in the
    // middle, which rendering reduces to one: "We created the board". In Spanish and Portuguese
    // the blank falls at the end and is trimmed.
    done: ({ titulo }) => [
      `Creé la sección ${quoteArg(titulo)}`,
      `We created the ${quoteArg(titulo)} board`,
      `Criei a seção ${quoteArg(titulo)}`,
    ],
    // The title comes from the call's arguments, so it can be shown before there is a result: `{
    // titulo: 'Ventas' }` gives "Creating the “Ventas” board".
    running: ({ titulo }) => [
      `Creando la sección ${quoteArg(titulo)}`,
      `Creating the ${quoteArg(titulo)} board`,
      `Criando a seção ${quoteArg(titulo)}`,
    ],
  },
  editar_seccion: {
    done: ['Actualicé la sección', 'We updated the board', 'Atualizei a seção'],
    running: ['Actualizando la sección', 'Updating the board', 'Atualizando a seção'],
  },
  borrar_seccion: {
    done: ['Borré la sección', 'We deleted the board', 'Excluí a seção'],
    running: ['Borrando la sección', 'Deleting the board', 'Excluindo a seção'],
  },
  exportar_seccion: {
    // `seccion` is quoted exactly as the call sent it, with no lookup of a title, so an identifier
    // passed here would appear in the sentence as an identifier.
    done: ({ seccion }) => [
      `Armé el archivo de la sección ${quoteArg(seccion)}`,
      `We built the file for the ${quoteArg(seccion)} board`,
      `Montei o arquivo da seção ${quoteArg(seccion)}`,
    ],
    running: ['Armando el archivo de la sección', 'Building the file for the board', 'Montando o arquivo da seção'],
  },
  compartir_seccion: {
    // Keep the noun outside the quotes: without `seccion` the English still reads "We created a
    // share link for the board" and doesn't break off after the preposition.
    done: ({ seccion }) => [
      `Creé un enlace para compartir la sección ${quoteArg(seccion)}`,
      `We created a share link for the ${quoteArg(seccion)} board`,
      `Criei um link para compartilhar a seção ${quoteArg(seccion)}`,
    ],
    running: [
      'Creando un enlace para compartir la sección',
      'Creating a share link for the board',
      'Criando um link para compartilhar a seção',
    ],
  },
  crear_canvas: {
    // Space cleanup runs on the finished sentence, title included, so a title with two spaces
    // between words is shown with one.
    done: ({ titulo }) => [
      `Armé el canvas ${quoteArg(titulo)}`,
      `We built the ${quoteArg(titulo)} canvas`,
      `Montei o canvas ${quoteArg(titulo)}`,
    ],
    running: ({ titulo }) => [
      `Armando el canvas ${quoteArg(titulo)}`,
      `Building the ${quoteArg(titulo)} canvas`,
      `Montando o canvas ${quoteArg(titulo)}`,
    ],
  },
  guardar_canvas: {
    done: ['Guardé el canvas', 'We saved the canvas', 'Salvei o canvas'],
    running: ['Guardando el canvas', 'Saving the canvas', 'Salvando o canvas'],
  },
  agregar_widget: {
    // With `titulo` set to "Caja" this reads "Agregué “Caja”"; without it, "Agregué una parte de
    // la sección". The fallback stays unquoted because only a real value gets quotation marks.
    done: ({ titulo }) => [
      `Agregué ${quoteArg(titulo, 'una parte de la sección')}`,
      `We added ${quoteArg(titulo, 'part of the board')}`,
      `Adicionei ${quoteArg(titulo, 'uma parte da seção')}`,
    ],
    // Uses the same fallbacks as `done`, so an untitled widget is called the same thing before and
    // after it is added.
    running: ({ titulo }) => [
      `Armando ${quoteArg(titulo, 'una parte de la sección')}`,
      `Building ${quoteArg(titulo, 'part of the board')}`,
      `Montando ${quoteArg(titulo, 'uma parte da seção')}`,
    ],
  },
  editar_widget: {
    done: ['Actualicé una parte de la sección', 'We updated part of the board', 'Atualizei uma parte da seção'],
    running: ['Actualizando una parte de la sección', 'Updating part of the board', 'Atualizando uma parte da seção'],
  },
  quitar_widget: {
    done: ['Quité una parte de la sección', 'We removed part of the board', 'Removi uma parte da seção'],
    running: ['Quitando una parte de la sección', 'Removing part of the board', 'Removendo uma parte da seção'],
  },
  ver_plantillas: {
    done: [
      'Buscamos secciones listas para usar',
      'We looked for ready-made boards',
      'Busquei seções prontas para usar',
    ],
    running: [
      'Buscando secciones listas para usar',
      'Looking for ready-made boards',
      'Buscando seções prontas para usar',
    ],
  },
  instalar_plantilla: {
    // A missing or empty `titulo` switches to a different sentence instead of leaving a blank, so
    // the reader still learns that the board came from a template. The running sentence is fixed
    // and has that same nameless wording.
    done: ({ titulo }) =>
      titulo
        ? [
            `Armamos la sección ${quoteArg(titulo)}`,
            `We built the ${quoteArg(titulo)} board`,
            `Montamos a seção ${quoteArg(titulo)}`,
          ]
        : [
            'Armamos la sección desde una plantilla',
            'We built the board from a design',
            'Montamos a seção a partir de um modelo',
          ],
    running: [
      'Armando la sección desde una plantilla',
      'Building the board from a design',
      'Montando a seção a partir de um modelo',
    ],
  },
  guardar_plantilla: {
    done: ['Guardé la sección como plantilla', 'We saved the board as a design', 'Salvei a seção como modelo'],
    running: ['Guardando la sección como plantilla', 'Saving the board as a design', 'Salvando a seção como modelo'],
  },
  publicar_plantilla: {
    done: ['Publiqué la plantilla', 'We published the design', 'Publiquei o modelo'],
    running: ['Publicando la plantilla', 'Publishing the design', 'Publicando o modelo'],
  },
  ver_objetos: {
    done: ['Revisé tus tablas de datos', 'We reviewed your data tables', 'Conferi suas tabelas de dados'],
    running: ['Revisando tus tablas de datos', 'Reviewing your data tables', 'Conferindo suas tabelas de dados'],
  },
  crear_objeto: {
    // The plural name is preferred because the sentence speaks of a whole table. `??` moves on to
    // `nombre` only when the plural is null or absent: `{ nombre: 'Cliente' }` gives "We created
    // “Cliente” for your data". An empty plural counts as given and leads to the generic words.
    done: ({ nombre_plural, nombre }) => [
      `Creé ${quoteArg(nombre_plural ?? nombre, 'una tabla')} para que cargues la información`,
      `We created ${quoteArg(nombre_plural ?? nombre, 'a table')} for your data`,
      `Criei ${quoteArg(nombre_plural ?? nombre, 'uma tabela')} para você carregar as informações`,
    ],
    // Keep the order of the two names equal to that in `done`, or the table would change its name
    // when the call finishes.
    running: ({ nombre_plural, nombre }) => [
      `Creando ${quoteArg(nombre_plural ?? nombre, 'una tabla')}`,
      `Creating ${quoteArg(nombre_plural ?? nombre, 'a table')}`,
      `Criando ${quoteArg(nombre_plural ?? nombre, 'uma tabela')}`,
    ],
  },
  cambiar_objeto: {
    // Without the fallback, a call lacking `objeto` would leave only "Actualicé" or "We updated",
    // which the sentence test rejects as dangling.
    done: ({ objeto }) => [
      `Actualicé ${quoteArg(objeto, 'una tabla')}`,
      `We updated ${quoteArg(objeto, 'a table')}`,
      `Atualizei ${quoteArg(objeto, 'uma tabela')}`,
    ],
    running: ({ objeto }) => [
      `Actualizando ${quoteArg(objeto, 'una tabla')}`,
      `Updating ${quoteArg(objeto, 'a table')}`,
      `Atualizando ${quoteArg(objeto, 'uma tabela')}`,
    ],
  },
  consultar_objeto: {
    // The fallback carries its own article, since nothing before the blank supplies one: "We
    // reviewed a table".
    done: ({ objeto }) => [
      `Revisé ${quoteArg(objeto, 'una tabla')}`,
      `We reviewed ${quoteArg(objeto, 'a table')}`,
      `Revisei ${quoteArg(objeto, 'uma tabela')}`,
    ],
    // The Spanish and Portuguese verbs coincide here, so the two sentences differ only when the
    // fallback is used.
    running: ({ objeto }) => [
      `Revisando ${quoteArg(objeto, 'una tabla')}`,
      `Reviewing ${quoteArg(objeto, 'a table')}`,
      `Revisando ${quoteArg(objeto, 'uma tabela')}`,
    ],
  },
  ver_fuentes: {
    done: ['Revisé de dónde salen los datos', 'We checked the sources of the data', 'Conferi de onde vêm os dados'],
    running: [
      'Revisando de dónde salen los datos',
      'Checking the sources of the data',
      'Conferindo de onde vêm os dados',
    ],
  },
  crear_fuente: {
    // Only a call with a truthy `confirmar` says that the list is connected. Otherwise the
    // sentence claims no more than a preparation, so users don't take a proposal for a working
    // source. For `{ objeto: 'Clientes' }` it reads "We prepared how to fill “Clientes”
    // automatically".
    done: ({ confirmar, objeto }) =>
      confirmar
        ? [
            `Conecté ${quoteArg(objeto, 'un listado')} para que se actualice solo`,
            `We connected ${quoteArg(objeto, 'a list')} to update on its own`,
            `Conectei ${quoteArg(objeto, 'um cadastro')} para atualizar sozinho`,
          ]
        : [
            `Preparé cómo llenar ${quoteArg(objeto, 'un listado')} solo`,
            `We prepared how to fill ${quoteArg(objeto, 'a list')} automatically`,
            `Preparei como preencher ${quoteArg(objeto, 'um cadastro')} sozinho`,
          ],
    // Ignores `confirmar` on purpose of wording: "Preparing" claims no connection yet, so it fits
    // a call that ends in either `done` sentence.
    running: ({ objeto }) => [
      `Preparando cómo llenar ${quoteArg(objeto, 'un listado')} solo`,
      `Preparing how to fill ${quoteArg(objeto, 'a list')} automatically`,
      `Preparando como preencher ${quoteArg(objeto, 'um cadastro')} sozinho`,
    ],
  },
  cambiar_fuente: {
    done: [
      'Cambié cómo se actualizan los datos',
      'We changed how the data is updated',
      'Mudei como os dados são atualizados',
    ],
    running: [
      'Cambiando cómo se actualizan los datos',
      'Changing how the data is updated',
      'Mudando como os dados são atualizados',
    ],
  },
  ver_flujos: {
    done: ['Revisé los flujos automáticos', 'We reviewed the automatic flows', 'Conferi os fluxos automáticos'],
    running: ['Revisando los flujos automáticos', 'Reviewing the automatic flows', 'Conferindo os fluxos automáticos'],
  },
  crear_flujo: {
    // No fallback is needed, because "flujo", "flow" and "fluxo" remain when `nombre` is missing:
    // "We set up the flow".
    done: ({ nombre }) => [
      `Armé el flujo ${quoteArg(nombre)}`,
      `We set up the ${quoteArg(nombre)} flow`,
      `Montei o fluxo ${quoteArg(nombre)}`,
    ],
    running: ({ nombre }) => [
      `Armando el flujo ${quoteArg(nombre)}`,
      `Setting up the ${quoteArg(nombre)} flow`,
      `Montando o fluxo ${quoteArg(nombre)}`,
    ],
  },
  cambiar_flujo: {
    done: ['Actualicé el flujo automático', 'We updated the automatic flow', 'Atualizei o fluxo automático'],
    running: ['Actualizando el flujo automático', 'Updating the automatic flow', 'Atualizando o fluxo automático'],
  },
  ver_aprobaciones: {
    done: ['Revisé las aprobaciones', 'We reviewed the approvals', 'Conferi as aprovações'],
    running: ['Revisando las aprobaciones', 'Reviewing the approvals', 'Conferindo as aprovações'],
  },
}
