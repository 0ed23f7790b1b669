/*
 * Describes, in Spanish, English and Portuguese, the steps the assistant takes with its own means,
 * such as planning, delegating or browsing. Each entry pairs a fixed `running` triple with a
 * `done` that is either fixed or built from the call's arguments. Argument text passes through the
 * imported helpers before it reaches a sentence: `quoteArg` for titles and queries, `unquotedArg`
 * for place names and `pageHost` for addresses. Workspace and computer entries stay generic and
 * reveal no file name or command. The functions keep nothing between calls.
 */
import { pageHost, quoteArg, type ToolPhrases, unquotedArg } from '../phrase.ts'

/**
 * Sentences for the tools that the assistant uses for its own work: plans, subagents, its workspace, the web and the
 * user's PC.
 */
export const OWN_WORK_PHRASES: ToolPhrases = {
  plan: {
    // A truthy `aprobar` means the plan is being put before the user, so the sentence invites them
    // to look at it. Without it the call counts as a plain update, even if it is the first one.
    done: ({ aprobar }) =>
      aprobar
        ? ['Armé el plan para que lo veas', 'We drafted the plan for you to review', 'Montei o plano para você ver']
        : ['Actualicé el plan', 'We updated the plan', 'Atualizei o plano'],
    running: ['Armando el plan', 'Drafting the plan', 'Montando o plano'],
  },
  delegar_tarea: {
    // Picks the most telling label available: the description, then the tool's name, then a
    // generic noun. `||` rather than `??` lets an empty description fall through as well, so `{
    // descripcion: '', herramienta: 'consola' }` passes "consola" to `quoteArg`. The wording says
    // the task is still running, because `done` here marks the end of the hand-off and not of the
    // task.
    done: ({ descripcion, herramienta }) => [
      `Dejé ${quoteArg(descripcion || herramienta, 'una tarea')} corriendo en segundo plano`,
      `We left ${quoteArg(descripcion || herramienta, 'a task')} running in the background`,
      `Deixei ${quoteArg(descripcion || herramienta, 'uma tarefa')} rodando em segundo plano`,
    ],
    running: ['Dejando la tarea en marcha', 'Leaving the task running', 'Deixando a tarefa em andamento'],
  },
  delegar_agente: {
    // As with `delegar_tarea`, a finished call means only that the work was handed over; the
    // helper may still be busy. The task is the object of the sentence, so each language passes a
    // noun to use in its place.
    done: ({ tarea }) => [
      `Delegué ${quoteArg(tarea, 'una tarea')} a un ayudante que trabaja en paralelo`,
      `We handed ${quoteArg(tarea, 'a task')} to a helper working in parallel`,
      `Deleguei ${quoteArg(tarea, 'uma tarefa')} a um ajudante que trabalha em paralelo`,
    ],
    running: [
      'Pasándole una parte del trabajo a un ayudante',
      'Handing part of the work to a helper',
      'Passando uma parte do trabalho a um ajudante',
    ],
  },
  ver_tarea: {
    // Only the exact value `'cancelar'` gives the "stopped" sentence. A missing `accion`, or one
    // with another value, is described as a status check, so a further action that changes the
    // task would need its own branch.
    done: ({ accion }) =>
      accion === 'cancelar'
        ? ['Frené la tarea en segundo plano', 'We stopped the background task', 'Parei a tarefa em segundo plano']
        : ['Revisé cómo va la tarea', 'We checked on the task', 'Conferi como está a tarefa'],
    running: ['Revisando la tarea', 'Checking on the task', 'Revisando a tarefa'],
  },
  consola: {
    done: ['Trabajé en tu espacio', 'We worked in your workspace', 'Usei seu espaço de trabalho'],
    running: ['Trabajando en tu espacio', 'Working in your workspace', 'Usando seu espaço de trabalho'],
  },
  listar_espacio: {
    done: [
      'Revisé los archivos de tu espacio de trabajo',
      'We reviewed the files in your workspace',
      'Conferi os arquivos do seu espaço de trabalho',
    ],
    running: [
      'Revisando los archivos de tu espacio de trabajo',
      'Reviewing the files in your workspace',
      'Conferindo os arquivos do seu espaço de trabalho',
    ],
  },
  leer_espacio: {
    done: [
      'Leí un archivo de tu espacio de trabajo',
      'We read a file in your workspace',
      'Li um arquivo do seu espaço de trabalho',
    ],
    running: [
      'Leyendo un archivo de tu espacio de trabajo',
      'Reading a file in your workspace',
      'Lendo um arquivo do seu espaço de trabalho',
    ],
  },
  escribir_espacio: {
    done: [
      'Guardé un archivo en tu espacio de trabajo',
      'We saved a file to your workspace',
      'Salvei um arquivo no seu espaço de trabalho',
    ],
    running: [
      'Guardando un archivo en tu espacio de trabajo',
      'Saving a file to your workspace',
      'Salvando um arquivo no seu espaço de trabalho',
    ],
  },
  editar_espacio: {
    done: [
      'Actualicé un archivo de tu espacio de trabajo',
      'We updated a file in your workspace',
      'Atualizei um arquivo do seu espaço de trabalho',
    ],
    running: [
      'Actualizando un archivo de tu espacio de trabajo',
      'Updating a file in your workspace',
      'Atualizando um arquivo do seu espaço de trabalho',
    ],
  },
  recargar_plugins: {
    done: [
      'Actualicé las herramientas de tu espacio de trabajo',
      'We updated your workspace tools',
      'Atualizei as ferramentas do seu espaço de trabalho',
    ],
    running: [
      'Actualizando las herramientas de tu espacio de trabajo',
      'Updating your workspace tools',
      'Atualizando as ferramentas do seu espaço de trabalho',
    ],
  },
  usar_brivok: {
    done: ['Consulté el sistema', 'We checked the system', 'Consultei o sistema'],
    running: ['Consultando el sistema', 'Checking the system', 'Consultando o sistema'],
  },
  estado_sistema: {
    done: ['Revisé el estado del sistema', 'We checked the system status', 'Conferi o estado do sistema'],
    running: ['Revisando el estado del sistema', 'Checking the system status', 'Conferindo o estado do sistema'],
  },
  mostrar_capacidades: {
    done: ['Te mostré lo que puedo hacer', 'We showed you what we can do', 'Mostrei o que posso fazer'],
    running: ['Repasando lo que puedo hacer', 'Going over what we can do', 'Repassando o que posso fazer'],
  },
  buscar_web: {
    done: ({ consulta }) => [
      `Busqué en la web ${quoteArg(consulta)}`,
      `We searched the web for ${quoteArg(consulta, 'information')}`,
      `Busquei na web ${quoteArg(consulta)}`,
    ],
    running: ['Buscando en la web', 'Searching the web', 'Buscando na web'],
  },
  leer_pagina: {
    // Shows the host rather than the full address, which keeps the sentence short and leaves out
    // the path and query string.
    done: ({ url }) => {
      // Computed once and kept, so that the test below and the three sentences use the same value.
      const host = pageHost(url)
      // When `pageHost` gives nothing usable, the text falls back to "a web page" instead of
      // leaving a gap after "on". For a page on example.com, a host of "example.com" would give
      // "We read the page on example.com".
      return host
        ? [`Leí la página de ${host}`, `We read the page on ${host}`, `Li a página de ${host}`]
        : ['Leí una página de la web', 'We read a web page', 'Li uma página da web']
    },
    running: ['Leyendo una página de la web', 'Reading a web page', 'Lendo uma página da web'],
  },
  navegar_web: {
    done: ['Recorrí un sitio web', 'We went through a website', 'Percorri um site'],
    running: ['Recorriendo un sitio web', 'Going through a website', 'Percorrendo um site'],
  },
  hora_actual: {
    done: ['Miré la fecha y la hora', 'We checked the date and time', 'Olhei a data e a hora'],
    running: ['Mirando la fecha y la hora', 'Checking the date and time', 'Olhando a data e a hora'],
  },
  consultar_clima: {
    // The place reads as part of the sentence, as in "the weather in Lima", so it goes through
    // `unquotedArg` and not `quoteArg`. Without a `lugar` the whole "in ..." part is dropped,
    // since a preposition with nothing after it would be left over.
    done: ({ lugar }) =>
      lugar
        ? [
            `Miré el clima en ${unquotedArg(lugar)}`,
            `We checked the weather in ${unquotedArg(lugar)}`,
            `Olhei o clima em ${unquotedArg(lugar)}`,
          ]
        : ['Miré el clima', 'We checked the weather', 'Olhei o clima'],
    running: ['Mirando el clima', 'Checking the weather', 'Olhando o clima'],
  },
  ver_computadora: {
    done: [
      'Revisé a qué tengo acceso en tu computadora',
      'We checked what we can access on your computer',
      'Conferi a que tenho acesso no seu computador',
    ],
    running: [
      'Revisando a qué tengo acceso en tu computadora',
      'Checking what we can access on your computer',
      'Conferindo a que tenho acesso no seu computador',
    ],
  },
  controlar_computadora: {
    done: ['Trabajé en tu computadora', 'We worked on your computer', 'Trabalhei no seu computador'],
    running: ['Trabajando en tu computadora', 'Working on your computer', 'Trabalhando no seu computador'],
  },
}
