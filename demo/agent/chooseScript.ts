import { foldForSearch, searchWords } from '#base/text.ts'
import { hasPermission } from '#core/access.ts'
import type { Session } from '../accounts.ts'
import { companyOf } from '../company/company.ts'
import type { Trade } from '../company/trade/trade.ts'
import { modulesIn } from '../modulesIn.ts'
import { maySeeAllStores } from '../routes/requirePermission.ts'
import { type RecordList, type Script, type ScriptContext, say } from './script.ts'

const YES = /^(si|dale|ok|bueno|claro|perfecto|por favor|yes|sim|pode fazer)\b/

/** The answer to every question about data while the organization has no records. */
export const FIRST_STEPS = [
  'Podés empezar por acá:\n',
  '- Cargá los datos de tu empresa en [Facturación](/facturacion) y emití tu primera factura.',
  '- Conectá tus cuentas en [Bancos](/bancos/cuentas).',
  '- Cargá tus productos en [Stock](/stock).',
  '- Sumá otras pantallas con el botón **+** del menú.',
].join('\n')

/** Every module in `scripts/` has a list of scripts as its default export. */
export const SCRIPTS = modulesIn<Script[]>(new URL('./scripts/', import.meta.url))

/**
 * Returns how well a script fits a message. The numbers are compared in this order: priority, letters that the pattern
 * or the example covers, letters that the example covers, and last a short example. So each example selects its own
 * script.
 */
function matchScore({ when, example, priority = 10 }: Script, words: string): number[] {
  const match = when.exec(words)
  const start = match?.index ?? 0
  const end = start + (match?.[0].length ?? 0)
  const exampleWords = searchWords(example).split(' ')
  let coveredLetters = 0
  let exampleLetters = 0
  for (const { 0: word, index } of words.matchAll(/[a-z0-9]+/g)) {
    const isMatched = index < end && index + word.length > start
    if (isMatched || exampleWords.includes(word)) coveredLetters += word.length
    if (exampleWords.includes(word)) exampleLetters += word.length
  }
  return [priority, coveredLetters, exampleLetters, -example.length]
}

export function findBestScript(words: string, withFiles = false, scripts = SCRIPTS.all().flat()): Script {
  const outranks = (score: number[], otherScore: number[]) =>
    (score.map((value, index) => value - (otherScore[index] ?? 0)).find(Boolean) ?? 0) > 0
  return scripts
    .filter(({ when, takesFiles }) => (takesFiles || !withFiles) && when.test(words))
    .reduce((best, next) => (outranks(matchScore(next, words), matchScore(best, words)) ? next : best))
}

/**
 * Returns the request that a message means. "Yes" means the agent's last offer. If this offer has a gap ("…"), the
 * message fills the gap. A message that asks for something else keeps its own meaning.
 */
export function interpretMessage(text: string, lastOffer = ''): string {
  const words = foldForSearch(text).trim()
  const isAnswer = lastOffer.includes('…') || YES.test(words)
  return lastOffer && isAnswer && findBestScript(words).priority === 0
    ? foldForSearch(lastOffer).replace('…', words)
    : words
}

const mayUseScript = (session: Session, { needs, ofWholeCompany }: Script) =>
  [needs ?? []].flat().every((right) => hasPermission(session.user.access, right)) &&
  (!ofWholeCompany || maySeeAllStores(session))

/** Whether the user has the permissions for a request. The agent suggests only such requests. */
export const isAllowedRequest = (session: Session, request: string) =>
  mayUseScript(session, findBestScript(interpretMessage(request)))

/** Whether the organization has records in this list. */
export function hasRecords({ demo, session }: Pick<ScriptContext, 'demo' | 'session'>, list: RecordList = 'invoices') {
  const { trade, money } = companyOf(session.organization, demo)
  return (list in trade ? trade[list as keyof Trade] : money[list as 'movements']).length > 0
}

export function chooseScript(context: ScriptContext): Script {
  const { words, uploads, session } = context
  const script = findBestScript(words, uploads.length > 0)
  const answerWithText = (...text: Array<string | false>) => ({
    when: script.when,
    example: script.example,
    steps: [say(...text)],
  })
  if (script.reads && !hasRecords(context, script.reads)) {
    return answerWithText(
      `Todavía no hay datos de eso en **${session.organization.name}**, así que no tengo cifras para darte.`,
      !hasRecords(context) && FIRST_STEPS,
    )
  }
  if (!mayUseScript(session, script)) {
    return answerWithText('Tu acceso no incluye eso. Si lo necesitás, pedíselo a un administrador de tu empresa.')
  }
  return script
}

export const stepsOf = ({ steps }: Script, context: ScriptContext) =>
  typeof steps === 'function' ? steps(context) : steps
