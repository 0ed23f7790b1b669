/*
 * Holds the sentences about reading, loading and sending files and documents, by tool name and by
 * state, finished or running. Where one tool can do two things, a function picks the wording from
 * the arguments: with or without a script, sent or only prepared. Names given in the call appear
 * in quotation marks, with general words in the same language when they are missing.
 * `renderPhrase` calls the functions and keeps one of the three texts.
 */
import { type Phrase, quoteArg, type ToolPhrases } from '../phrase.ts'

/**
 * Shared by `importar_movimientos` and `importar_extracto`: they differ while running but end with
 * the same sentence, so a change here affects both. A `banco` of `Norte` gives "We loaded the
 * movements from “Norte”"; without it, the text says "a bank", with no quotation marks.
 */
const describeLoadedMovements: Phrase = ({ banco }) => [
  `Cargué los movimientos de ${quoteArg(banco, 'un banco')}`,
  `We loaded the movements from ${quoteArg(banco, 'a bank')}`,
  `Carreguei os movimentos de ${quoteArg(banco, 'um banco')}`,
]

/** Sentences for the tools that read, load and forward incoming files and documents. */
export const INTAKE_PHRASES: ToolPhrases = {
  ver_archivo: {
    done: ['Leí el archivo', 'We read the file', 'Li o arquivo'],
    running: ['Leyendo el archivo', 'Reading the file', 'Lendo o arquivo'],
  },
  importar_archivo: {
    // `platform` arrives as a display name. If the call has no `plataforma`, it holds general
    // words in the language being rendered, so English reads "We read the file from a platform".
    // The same words also go into the other two texts, which does no harm because those are
    // discarded.
    done: (_, platform) => [
      `Leí el archivo de ${platform}`,
      `We read the file from ${platform}`,
      `Li o arquivo de ${platform}`,
    ],
    // Names the platform while the call is still running too, by the same rule as `done`.
    running: (_, platform) => [
      `Leyendo el archivo de ${platform}`,
      `Reading the file from ${platform}`,
      `Lendo o arquivo de ${platform}`,
    ],
  },
  importar_movimientos: {
    done: describeLoadedMovements,
    running: ['Cargando los movimientos del banco', 'Loading the bank movements', 'Carregando os movimentos do banco'],
  },
  importar_extracto: {
    done: describeLoadedMovements,
    running: ['Cargando el extracto del banco', 'Loading the bank statement', 'Carregando o extrato do banco'],
  },
  importar_ventas_erp: {
    done: [
      'Cargué las ventas de tu sistema de gestión',
      'We loaded the sales from your management system',
      'Carreguei as vendas do seu sistema de gestão',
    ],
    running: [
      'Cargando las ventas de tu sistema de gestión',
      'Loading the sales from your management system',
      'Carregando as vendas do seu sistema de gestão',
    ],
  },
  ejecutar_script: {
    // A `script` in the arguments means that the file was read with it; without one, the call is
    // worded as an attempt to find out how to read the file. Only its presence matters: the
    // script's name is not shown.
    done: ({ script }) =>
      script
        ? ['Leí el archivo con su script', 'We read the file with its script', 'Li o arquivo com o seu script']
        : ['Probé cómo leer el archivo', 'We tried how to read the file', 'Testei como ler o arquivo'],
    // Makes the same distinction as `done`, so the sentence does not change meaning when the call
    // ends. With a script, the words are those of `ver_archivo`, and the script is not mentioned
    // yet.
    running: ({ script }) =>
      script
        ? ['Leyendo el archivo', 'Reading the file', 'Lendo o arquivo']
        : ['Probando cómo leer el archivo', 'Trying how to read the file', 'Testando como ler o arquivo'],
  },
  guardar_script: {
    done: [
      'Guardé cómo leer el archivo para la próxima',
      'We saved how to read the file for next time',
      'Salvei como ler o arquivo para a próxima',
    ],
    running: ['Guardando cómo leer el archivo', 'Saving how to read the file', 'Salvando como ler o arquivo'],
  },
  listar_scripts: {
    done: [
      'Revisé qué archivos ya sé leer',
      'We checked which files we can already read',
      'Conferi quais arquivos já sei ler',
    ],
    running: [
      'Revisando qué archivos ya sé leer',
      'Checking which files we can already read',
      'Conferindo quais arquivos já sei ler',
    ],
  },
  ver_lectores: {
    done: [
      'Revisé qué tipos de archivo puedo leer',
      'We checked which kinds of files we can read',
      'Conferi que tipos de arquivo posso ler',
    ],
    running: [
      'Revisando qué tipos de archivo puedo leer',
      'Checking which kinds of files we can read',
      'Conferindo que tipos de arquivo posso ler',
    ],
  },
  probar_lector: {
    done: [
      'Probé si puedo leer bien el archivo',
      'We tested whether we can read the file correctly',
      'Testei se consigo ler bem o arquivo',
    ],
    running: [
      'Probando si puedo leer bien el archivo',
      'Testing whether we can read the file correctly',
      'Testando se consigo ler bem o arquivo',
    ],
  },
  guardar_lector: {
    done: [
      'Guardé cómo leer este tipo de archivo',
      'We saved how to read this kind of file',
      'Salvei como ler este tipo de arquivo',
    ],
    running: [
      'Guardando cómo leer este tipo de archivo',
      'Saving how to read this kind of file',
      'Salvando como ler este tipo de arquivo',
    ],
  },
  proponer_lector_al_catalogo: {
    done: [
      'Propuse sumar este tipo de archivo al catálogo',
      'We suggested adding this kind of file to the catalog',
      'Sugeri incluir este tipo de arquivo no catálogo',
    ],
    running: [
      'Proponiendo sumar este tipo de archivo al catálogo',
      'Suggesting adding this kind of file to the catalog',
      'Sugerindo incluir este tipo de arquivo no catálogo',
    ],
  },
  listar_documentos: {
    done: ['Revisé los documentos', 'We reviewed the documents', 'Conferi os documentos'],
    running: ['Revisando los documentos', 'Reviewing the documents', 'Conferindo os documentos'],
  },
  guardar_documentos: {
    done: ['Guardé los documentos', 'We saved the documents', 'Salvei os documentos'],
    running: ['Guardando los documentos', 'Saving the documents', 'Salvando os documentos'],
  },
  ver_destinos: {
    done: [
      'Revisé adónde se pueden enviar los documentos',
      'We checked where the documents can be sent',
      'Conferi para onde os documentos podem ser enviados',
    ],
    running: [
      'Revisando adónde se pueden enviar los documentos',
      'Checking where the documents can be sent',
      'Conferindo para onde os documentos podem ser enviados',
    ],
  },
  enviar_documentos: {
    // `confirmar` separates a real send from a preparation, and the wording has to keep them apart
    // so that the user does not take a draft for a delivery. With `destino` set to `estudio`, a
    // truthy `confirmar` gives "We sent the documents to “estudio”"; otherwise the text is "We
    // prepared the send to “estudio” (nothing sent)".
    done: ({ confirmar, destino }) =>
      confirmar
        ? [
            `Envié los documentos a ${quoteArg(destino, 'su destino')}`,
            `We sent the documents to ${quoteArg(destino, 'the destination')}`,
            `Enviei os documentos para ${quoteArg(destino, 'o destino')}`,
          ]
        : [
            `Preparé el envío a ${quoteArg(destino, 'su destino')} (sin enviar nada)`,
            `We prepared the send to ${quoteArg(destino, 'the destination')} (nothing sent)`,
            `Preparei o envio para ${quoteArg(destino, 'o destino')} (sem enviar nada)`,
          ],
    // Tests `confirmar` in the same way as `done`, so a preparation is not announced as a send.
    // The destination is named only once the call has finished.
    running: ({ confirmar }) =>
      confirmar
        ? ['Enviando los documentos', 'Sending the documents', 'Enviando os documentos']
        : ['Preparando el envío', 'Preparing the send', 'Preparando o envio'],
  },
  guardar_mapeo: {
    // English has the destination in the middle of the sentence, so the fallback has to be a
    // phrase that fits there: "We saved how the send to the destination is built".
    done: ({ destino }) => [
      `Guardé cómo se arma el envío a ${quoteArg(destino, 'su destino')}`,
      `We saved how the send to ${quoteArg(destino, 'the destination')} is built`,
      `Salvei como é montado o envio para ${quoteArg(destino, 'o destino')}`,
    ],
    running: ['Guardando cómo se arma el envío', 'Saving how the send is built', 'Salvando como é montado o envio'],
  },
  crear_automatizacion: {
    // `||` rather than `??`, so an empty `nombre` also gives way to `script`. An empty name with
    // the script `leer_ventas` gives "We automated “leer_ventas”"; with neither, `quoteArg` falls
    // back to "a process".
    done: ({ nombre, script }) => [
      `Dejé automático ${quoteArg(nombre || script, 'un proceso')}`,
      `We automated ${quoteArg(nombre || script, 'a process')}`,
      `Deixei automático ${quoteArg(nombre || script, 'um processo')}`,
    ],
    running: ['Armando la automatización', 'Setting up the automation', 'Montando a automação'],
  },
}
