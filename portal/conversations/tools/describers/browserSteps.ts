/*
 * Builds the tail of a sentence about a website visit from the list of steps taken there.
 * `stepVerbKey` reduces each step to a key, and `describeBrowserSteps` looks up the first two
 * distinct keys in the verb set that the caller picked by language and tense. The six verb sets
 * have the same keys, so a step is named in all languages and tenses or in none. A key added to
 * one set has to be added to the other five to keep that.
 */
import { asList, asRecord, asText } from '#base/values.ts'
import type { Language } from '#locale/language.ts'
import type { ToolArguments } from '../phrase.ts'

/**
 * Keys are the strings that `stepVerbKey` returns. The type accepts any key, so a verb missing
 * from one set gives no compile error: the step just drops out of the sentence for that language
 * and tense.
 */
type VerbSet = Record<string, string>

/**
 * The verbs for the agent's steps on a website, by the name of the operation. They are in lower case, since they follow
 * a colon.
 */
export const BROWSER_STEP_VERBS: Record<Language, Record<'done' | 'running', VerbSet>> = {
  es: {
    done: {
      ir: 'abrí la página',
      leer: 'leí lo que muestra',
      leer_tabla: 'miré una tabla',
      elementos: 'listé sus botones y enlaces',
      clic: 'abrí una sección',
      escribir: 'completé un campo',
      escribirAcceso: 'probé completar el acceso',
      presionar: 'usé el teclado',
      seleccionar: 'elegí una opción',
      marcar: 'marqué una opción',
      existe: 'verifiqué si aparece un dato',
      atributo: 'revisé un dato',
      pedir: 'consulté sus datos',
      descargar: 'descargué un archivo',
      codigo: 'leí el código de verificación',
      url: 'verifiqué en qué página estoy',
    },
    running: {
      ir: 'abriendo la página',
      leer: 'leyendo lo que muestra',
      leer_tabla: 'mirando una tabla',
      elementos: 'listando botones y enlaces',
      clic: 'abriendo una sección',
      escribir: 'completando un campo',
      escribirAcceso: 'probando completar el acceso',
      presionar: 'usando el teclado',
      seleccionar: 'eligiendo una opción',
      marcar: 'marcando una opción',
      existe: 'verificando si aparece un dato',
      atributo: 'revisando un dato',
      pedir: 'consultando sus datos',
      descargar: 'descargando un archivo',
      codigo: 'leyendo el código de verificación',
      url: 'verificando la página actual',
    },
  },
  en: {
    done: {
      ir: 'opened the page',
      leer: 'read what it shows',
      leer_tabla: 'looked at a table',
      elementos: 'listed its buttons and links',
      clic: 'opened a section',
      escribir: 'filled in a field',
      escribirAcceso: 'tried filling in the login',
      presionar: 'used the keyboard',
      seleccionar: 'picked an option',
      marcar: 'checked an option',
      existe: 'checked whether a detail shows up',
      atributo: 'checked a detail',
      pedir: 'queried its data',
      descargar: 'downloaded a file',
      codigo: 'read the verification code',
      url: "checked which page we're on",
    },
    running: {
      ir: 'opening the page',
      leer: 'reading what it shows',
      leer_tabla: 'looking at a table',
      elementos: 'listing buttons and links',
      clic: 'opening a section',
      escribir: 'filling in a field',
      escribirAcceso: 'trying to fill in the login',
      presionar: 'using the keyboard',
      seleccionar: 'picking an option',
      marcar: 'checking an option',
      existe: 'checking whether a detail shows up',
      atributo: 'checking a detail',
      pedir: 'querying its data',
      descargar: 'downloading a file',
      codigo: 'reading the verification code',
      url: 'checking the current page',
    },
  },
  pt: {
    done: {
      ir: 'abri a página',
      leer: 'li o que ela mostra',
      leer_tabla: 'olhei uma tabela',
      elementos: 'listei seus botões e links',
      clic: 'abri uma seção',
      escribir: 'preenchi um campo',
      escribirAcceso: 'tentei preencher o acesso',
      presionar: 'usei o teclado',
      seleccionar: 'escolhi uma opção',
      marcar: 'marquei uma opção',
      existe: 'verifiquei se um dado aparece',
      atributo: 'conferi um dado',
      pedir: 'consultei os dados',
      descargar: 'baixei um arquivo',
      codigo: 'li o código de verificação',
      url: 'verifiquei em que página estou',
    },
    running: {
      ir: 'abrindo a página',
      leer: 'lendo o que ela mostra',
      leer_tabla: 'olhando uma tabela',
      elementos: 'listando botões e links',
      clic: 'abrindo uma seção',
      escribir: 'preenchendo um campo',
      escribirAcceso: 'tentando preencher o acesso',
      presionar: 'usando o teclado',
      seleccionar: 'escolhendo uma opção',
      marcar: 'marcando uma opção',
      existe: 'verificando se um dado aparece',
      atributo: 'conferindo um dado',
      pedir: 'consultando os dados',
      descargar: 'baixando um arquivo',
      codigo: 'lendo o código de verificação',
      url: 'verificando a página atual',
    },
  },
}

/**
 * Chooses the verb key for one step. `{ op: 'clic' }` gives `clic`, `{ op: 'escribir', credencial:
 * 'x' }` gives `escribirAcceso`, and `{ op: 'codigo_totp' }` gives `codigo`.
 */
function stepVerbKey(step: unknown): string {
  const { op, credencial } = asRecord(step)
  // Any truthy `credencial` selects the verb about the login. Its value is only tested and does
  // not enter the sentence.
  if (op === 'escribir' && credencial) return 'escribirAcceso'
  // Two operations share one key, so a visit that used both mentions the verification code once.
  // Other operations pass through under their own name, even if no verb exists for them; the
  // caller filters those out.
  return op === 'resolver_imagen' || op === 'codigo_totp' ? 'codigo' : asText(op)
}

/**
 * Returns the end of a sentence about a visited website: a colon and the first two kinds of steps. Returns an empty
 * text if there are none.
 */
export function describeBrowserSteps(verbs: VerbSet, joiningWord: string, { cerrar, pasos }: ToolArguments): string {
  // The Set removes repeated kinds of steps and keeps the order in which each first occurred, so
  // the sentence follows the order of the visit.
  const keys = new Set(asList(pasos).map(stepVerbKey))
  // Filtering before the cut keeps unknown operations from taking one of the two places. Steps
  // `ir`, `esperar`, `clic`, `ir`, `leer` give the keys `ir`, `esperar`, `clic`, `leer`; `esperar`
  // has no verb, so `ir` and `clic` remain. `Object.hasOwn` also rejects names such as `toString`,
  // which a plain lookup would find on the prototype.
  const named = [...keys].filter((key) => Object.hasOwn(verbs, key)).slice(0, 2)
  // A call that closes the portal gets no steps, even if `pasos` has some. Otherwise the example
  // above ends as `: opened the page and opened a section` in English; a single step appears
  // without the joining word.
  return cerrar || !named.length ? '' : `: ${named.map((key) => verbs[key]).join(` ${joiningWord} `)}`
}
