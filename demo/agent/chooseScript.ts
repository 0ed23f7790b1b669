import { readdirSync } from 'node:fs'
import { foldText } from '#base/text.ts'
import { allows } from '#core/access.ts'
import { type Ask, type Script, say } from './script.ts'

const FOLDER = new URL('./scripts/', import.meta.url)
const YES = /^(si|dale|ok|bueno|claro|perfecto|por favor|yes|sim|pode fazer)\b/

/** Every module in `scripts/` has a list of scripts as its default export. */
async function loadScripts(): Promise<Script[]> {
  const files = readdirSync(FOLDER).filter((file) => /^[\w-]+\.ts$/.test(file))
  const modules: Array<{ default: Script[] }> = await Promise.all(
    files.sort().map((file) => import(/* @vite-ignore */ new URL(file, FOLDER).href)),
  )
  return modules.flatMap((module) => module.default)
}

const SCRIPTS = await loadScripts()

function bestMatch(words: string, withFiles: boolean): Script {
  const rank = ({ when, priority = 10 }: Script) => priority * 1e6 + (when.exec(words)?.[0].length ?? 0)
  const matching = SCRIPTS.filter(({ when, takesFiles }) => (takesFiles || !withFiles) && when.test(words))
  return matching.reduce((best, next) => (rank(next) > rank(best) ? next : best))
}

/** A yes stands for what the agent offered, unless the message goes on to ask for something else. */
export function wordsOf(text: string, offered?: string): string {
  const words = foldText(text).trim()
  const isYes = YES.test(words) && bestMatch(words, false).priority === 0
  return offered && isYes ? foldText(offered) : words
}

export function chooseScript({ words, uploads, session }: Ask): Script {
  const script = bestMatch(words, uploads.length > 0)
  const instead = (text: string) => ({ when: script.when, steps: [say(text)] })
  if (script.sample && !session.organisation.sample) {
    return instead(
      `Todavía no hay datos cargados en **${session.organisation.name}**, así que no tengo cifras para darte. En esta demostración, la empresa con datos es Cruz del Sur Insumos.`,
    )
  }
  if (script.needs && !allows(session.user.access, script.needs)) {
    return instead('Tu acceso no incluye esa información. Si la necesitás, pedísela a quien administra la empresa.')
  }
  return script
}

export const stepsOf = ({ steps }: Script, ask: Ask) => (typeof steps === 'function' ? steps(ask) : steps)
