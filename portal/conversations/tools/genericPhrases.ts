/*
 * Keeps the texts that are not tied to one tool, such as failure reasons, confirmation requests,
 * fallbacks and the sentences for names that begin with `mcp_` or `plugin_`, and returns them by
 * key and language. Each row holds Spanish, English and Portuguese in that order. The compiler
 * checks that a row has three texts but not their order, so two swapped texts would show up in the
 * wrong language. The row `y` is a joining word that other sentences put between two items.
 */
import { type Language, pickByLanguage } from '#locale/language.ts'

// biome-ignore format: one phrase per row
const GENERIC_TOOL_PHRASES = {
  reintentado: ['Ajusté y volví a intentar', 'Adjusted and tried again', 'Ajustei e tentei de novo'],
  leiDatos: ['Leí datos del sistema', 'Reading data from the system', 'Li dados do sistema'],
  consulteEmpresa: ['Consulté información de la empresa', 'Looked up company information', 'Consultei informações da empresa'],
  hiceCuentas: ['Hice cuentas con los datos', 'Calculated with the data', 'Fiz cálculos com os dados'],
  sinPermiso: ['Ese paso necesita permiso de un administrador', "That step needs an administrator's permission", 'Esse passo precisa de permissão de um administrador'],
  muchosDatos: ['Eran demasiados datos para procesarlos de una vez; se puede acotar el período', 'There was too much data to process at once; the period can be narrowed', 'Eram dados demais para processar de uma vez; dá para reduzir o período'],
  memoria: ['El análisis no entra en memoria; se puede acotar el período', 'The analysis does not fit in memory; the period can be narrowed', 'A análise não cabe na memória; dá para reduzir o período'],
  http403: ['El sitio no permitió leer la página', 'The site did not allow reading the page', 'O site não permitiu ler a página'],
  http404: ['La página no existe', 'The page does not exist', 'A página não existe'],
  sinSociedad: ['No encontramos esa sociedad', 'We could not find that company', 'Não encontramos essa empresa'],
  fuenteFormato: ['La fuente del formato no es válida', 'The format source is not valid', 'A fonte do formato não é válida'],
  tardo: ['La consulta tardó demasiado; probá con un período más corto', 'The query took too long; try a shorter period', 'A consulta demorou demais; tente um período mais curto'],
  cruzada: ['Otra operación estaba guardando; volvé a intentarlo', 'Another save was in progress; please try again', 'Outra operação estava salvando; tente de novo'],
  sinDocker: ['La consola no está disponible en este servidor', 'The workspace is not available on this server', 'O espaço de trabalho não está disponível neste servidor'],
  sinConexion: ['Todavía no hay una conexión para esa entidad', 'There is no connection for that entity yet', 'Ainda não há uma conexão para essa entidade'],
  pidioConfirmacion: ['Pidió tu confirmación antes de ejecutarse', 'Asked for your confirmation before running', 'Pediu sua confirmação antes de executar'],
  pedimosConfirmacion: ['Te pedimos confirmación', 'We asked for your confirmation', 'Pedimos sua confirmação'],
  mcp: ['Usé una herramienta que conectó la empresa', 'We used a tool connected by the company', 'Usei uma ferramenta que a empresa conectou'],
  plugin: ['Usé una herramienta del espacio de la empresa', "We used a tool from the company's workspace", 'Usei uma ferramenta do espaço da empresa'],
  mcpCorriendo: ['Usando una herramienta que conectó la empresa', 'Using a tool connected by the company', 'Usando uma ferramenta que a empresa conectou'],
  pluginCorriendo: ['Usando una herramienta del espacio de la empresa', "Using a tool from the company's workspace", 'Usando uma ferramenta do espaço da empresa'],
  consulta: ['Hice una consulta', 'We ran a query', 'Fiz uma consulta'],
  consultando: ['Consultando la información', 'Checking the information', 'Consultando as informações'],
  y: ['y', 'and', 'e'],
} as const satisfies Record<string, readonly [es: string, en: string, pt: string]>

/**
 * Derived from the table, so a new row extends the type by itself, and renaming or removing a row
 * gives a compile error wherever the old key is still used. This works because `satisfies` checks
 * the rows without widening the keys; a `Record<string, ...>` annotation would turn this type into
 * `string`.
 */
export type GenericPhraseKey = keyof typeof GENERIC_TOOL_PHRASES

/** Returns a phrase that does not belong to a particular tool. */
export function genericPhrase(name: GenericPhraseKey, language: Language): string {
  // Position alone decides the language: `genericPhrase('y', 'pt')` takes the third entry, `e`.
  const [es, en, pt] = GENERIC_TOOL_PHRASES[name]
  // `as const` gives the three texts different literal types. The explicit type argument treats
  // them as plain strings.
  return pickByLanguage<string>(language, es, en, pt)
}
