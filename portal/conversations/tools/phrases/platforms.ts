/*
 * Words the progress and outcome of tools that reach outside systems, from finding and connecting
 * a platform to reading its records, naming values and working with files. Besides the call's
 * arguments, functions here can take a second parameter, `platform`, which the caller supplies as
 * text ready to print. Entries use it directly, while raw arguments go through `quoteArg` or
 * `unquotedArg`. Unlike a fixed triple, a `running` function lets the text name the platform while
 * the work is still going on. `explorar_web` and `probar_scraper` define no `done`, so code that
 * reads this table must cope with its absence.
 */
import { describePortalProgress } from '../describers/portalVisit.ts'
import { quoteArg, type ToolPhrases, unquotedArg } from '../phrase.ts'

/** Sentences for the tools that connect to external platforms and read their data. */
export const PLATFORM_PHRASES: ToolPhrases = {
  buscar_plataforma: {
    // The query is the direct object of the sentence, so each language passes "a platform" in its
    // own words for a call without one.
    done: ({ consulta }) => [
      `Busqué ${quoteArg(consulta, 'una plataforma')}`,
      `We looked up ${quoteArg(consulta, 'a platform')}`,
      `Busquei ${quoteArg(consulta, 'uma plataforma')}`,
    ],
    running: ({ consulta }) => [
      `Buscando ${quoteArg(consulta, 'una plataforma')}`,
      `Looking up ${quoteArg(consulta, 'a platform')}`,
      `Buscando ${quoteArg(consulta, 'uma plataforma')}`,
    ],
  },
  explorar_web: {
    running: describePortalProgress,
  },
  probar_scraper: {
    running: (_, platform) => [
      `Probando la conexión con ${platform}`,
      `Testing the connection to ${platform}`,
      `Testando a conexão com ${platform}`,
    ],
  },
  guardar_scraper: {
    // Names the connection once it is saved, while the `running` text for the same tool stays
    // generic.
    done: (_, platform) => [
      `Dejé lista la conexión con ${platform}`,
      `We set up the connection to ${platform}`,
      `Deixei pronta a conexão com ${platform}`,
    ],
    running: ['Guardando la conexión', 'Saving the connection', 'Salvando a conexão'],
  },
  ver_scrapers: {
    done: ['Revisé las conexiones', 'We reviewed the connections', 'Conferi as conexões'],
    running: ['Revisando las conexiones', 'Reviewing the connections', 'Conferindo as conexões'],
  },
  solicitar_worker: {
    done: ({ plataforma }) => [
      `Registré el pedido de ${unquotedArg(plataforma, 'una conexión')}`,
      `We registered the request for ${unquotedArg(plataforma, 'a connection')}`,
      `Registrei o pedido de ${unquotedArg(plataforma, 'uma conexão')}`,
    ],
    // Uses the caller's `platform` where `done` uses the argument, so the two texts for one call
    // can name the platform differently.
    running: (_, platform) => [
      `Registrando el pedido de ${platform}`,
      `Registering the request for ${platform}`,
      `Registrando o pedido de ${platform}`,
    ],
  },
  listar_solicitudes: {
    done: ['Revisé los pedidos de conexión', 'We reviewed the connection requests', 'Conferi os pedidos de conexão'],
    running: [
      'Revisando los pedidos de conexión',
      'Reviewing the connection requests',
      'Conferindo os pedidos de conexão',
    ],
  },
  cancelar_solicitud: {
    done: ['Cancelé el pedido de conexión', 'We canceled the connection request', 'Cancelei o pedido de conexão'],
    running: ['Cancelando el pedido de conexión', 'Canceling the connection request', 'Cancelando o pedido de conexão'],
  },
  traer_ahora: {
    done: ({ plataforma }) => [
      `Pedí traer ${quoteArg(plataforma, 'los datos')} ahora`,
      `We requested ${quoteArg(plataforma, 'the data')} now`,
      `Pedi para buscar ${quoteArg(plataforma, 'os dados')} agora`,
    ],
    running: ['Pidiendo los datos más recientes', 'Requesting the latest data', 'Pedindo os dados mais recentes'],
  },
  ver_ejecuciones: {
    done: [
      'Revisé las últimas actualizaciones de datos',
      'We reviewed the latest data updates',
      'Conferi as últimas atualizações de dados',
    ],
    running: [
      'Revisando las últimas actualizaciones de datos',
      'Reviewing the latest data updates',
      'Conferindo as últimas atualizações de dados',
    ],
  },
  actividad_plataforma: {
    done: ['Revisé la actividad reciente', 'We reviewed the recent activity', 'Conferi a atividade recente'],
    running: ['Revisando la actividad reciente', 'Reviewing the recent activity', 'Conferindo a atividade recente'],
  },
  consultar_registros: {
    // The two parameters have separate jobs: the raw `plataforma` argument only decides which
    // sentence applies, and `platform` is the text that gets printed. A call without the argument
    // is described as a total across all platforms, so testing `platform` instead could hide that
    // case whenever the caller fills it in anyway.
    done: ({ plataforma }, platform) =>
      plataforma
        ? [
            `Consulté los datos de ${platform}`,
            `We checked the data from ${platform}`,
            `Consultei os dados de ${platform}`,
          ]
        : [
            'Sumé lo cobrado en todas las entidades',
            'We added up collections across all platforms',
            'Somei o que foi recebido em todas as entidades',
          ],
    // Must branch on the same condition as `done`. Otherwise a call could start out as "Adding up
    // collections across all platforms" and finish as a reading of one platform.
    running: ({ plataforma }, platform) =>
      plataforma
        ? [
            `Consultando los datos de ${platform}`,
            `Checking the data from ${platform}`,
            `Consultando os dados de ${platform}`,
          ]
        : [
            'Sumando lo cobrado en todas las entidades',
            'Adding up collections across all platforms',
            'Somando o que foi recebido em todas as entidades',
          ],
  },
  analizar_estructura_fuente: {
    // Needs only the printable name, so the arguments are ignored; the sentence covers the
    // structure of the data and makes no claim about its contents.
    done: (_, platform) => [
      `Revisamos la estructura de los datos de ${platform}`,
      `We reviewed the data structure from ${platform}`,
      `Revisamos a estrutura dos dados de ${platform}`,
    ],
    // A function rather than a fixed triple, so that the platform is already named while the
    // structure is being examined.
    running: (_, platform) => [
      `Revisando la estructura de los datos de ${platform}`,
      `Reviewing the data structure from ${platform}`,
      `Revisando a estrutura dos dados de ${platform}`,
    ],
  },
  mapear_campos: {
    // Describes mapping fields as organizing the data, which spares the user the technical term in
    // the tool's key.
    done: (_, platform) => [
      `Ordené los datos de ${platform}`,
      `We organized the data from ${platform}`,
      `Organizei os dados de ${platform}`,
    ],
    // Mirrors `done` with the same `platform` value, so the name does not change between the two
    // states.
    running: (_, platform) => [
      `Ordenando los datos de ${platform}`,
      `Organizing the data from ${platform}`,
      `Organizando os dados de ${platform}`,
    ],
  },
  nombrar: {
    done: ({ nombre, valor }) =>
      nombre
        ? [
            `Anoté que ${unquotedArg(valor, 'un dato')} es ${quoteArg(nombre)}`,
            `We noted that ${unquotedArg(valor, 'an item')} is ${quoteArg(nombre)}`,
            `Anotei que ${unquotedArg(valor, 'um dado')} é ${quoteArg(nombre)}`,
          ]
        : [
            `Quité el nombre de ${unquotedArg(valor, 'un dato')}`,
            `We removed the name from ${unquotedArg(valor, 'an item')}`,
            `Removi o nome de ${unquotedArg(valor, 'um dado')}`,
          ],
    running: ['Actualizando el nombre', 'Updating the name', 'Atualizando o nome'],
  },
  ver_nombres: {
    done: ['Revisé los nombres guardados', 'We reviewed the saved names', 'Conferi os nomes salvos'],
    running: ['Revisando los nombres guardados', 'Reviewing the saved names', 'Conferindo os nomes salvos'],
  },
  leer_sftp: {
    done: [
      'Leí los archivos del servidor SFTP',
      'We read the files on the SFTP server',
      'Li os arquivos do servidor SFTP',
    ],
    running: [
      'Leyendo los archivos del servidor SFTP',
      'Reading the files on the SFTP server',
      'Lendo os arquivos do servidor SFTP',
    ],
  },
  listar_drive: {
    done: ['Revisé los archivos de Drive', 'We reviewed the files in Drive', 'Conferi os arquivos do Drive'],
    running: ['Revisando los archivos de Drive', 'Reviewing the files in Drive', 'Conferindo os arquivos do Drive'],
  },
  subir_a_drive: {
    done: ({ carpeta }) => [
      `Lo guardé en Drive, en ${quoteArg(carpeta, 'una carpeta')}`,
      `We saved it to Drive, in ${quoteArg(carpeta, 'a folder')}`,
      `Salvei no Drive, em ${quoteArg(carpeta, 'uma pasta')}`,
    ],
    running: ['Guardando en Drive', 'Saving to Drive', 'Salvando no Drive'],
  },
  crear_carpeta_drive: {
    done: ({ ruta }) => [
      `Creé la carpeta ${quoteArg(ruta)} en Drive`,
      `We created the folder ${quoteArg(ruta)} in Drive`,
      `Criei a pasta ${quoteArg(ruta)} no Drive`,
    ],
    running: ['Creando la carpeta en Drive', 'Creating the folder in Drive', 'Criando a pasta no Drive'],
  },
  consultar_figma: {
    done: ['Consulté tus archivos de Figma', 'We checked your Figma files', 'Consultei seus arquivos do Figma'],
    running: ['Consultando tus archivos de Figma', 'Checking your Figma files', 'Consultando seus arquivos do Figma'],
  },
  leer_figma: {
    done: ['Leí el diseño de Figma', 'We read the Figma design', 'Li o design do Figma'],
    running: ['Leyendo el diseño de Figma', 'Reading the Figma design', 'Lendo o design do Figma'],
  },
  mirar_figma: {
    done: ['Miré el diseño de Figma', 'We looked at the Figma design', 'Olhei o design do Figma'],
    running: ['Mirando el diseño de Figma', 'Looking at the Figma design', 'Olhando o design do Figma'],
  },
  obtener_recurso_figma: {
    done: ['Traje un elemento de Figma', 'We fetched an asset from Figma', 'Trouxe um elemento do Figma'],
    running: ['Trayendo un elemento de Figma', 'Fetching an asset from Figma', 'Trazendo um elemento do Figma'],
  },
}
