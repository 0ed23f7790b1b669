/*
 * Words the sentence about a visit to a web portal, finished or in progress. `createVisitPhrase`
 * fixes the tense and returns a phrase function that joins verb, platform and steps in three
 * languages; `renderPhrase` calls it with the platform's display name and keeps one language.
 */
import type { Language } from '#locale/language.ts'
import { genericPhrase } from '../genericPhrases.ts'
import { type PlatformNamer, renderPhrase, type ToolArguments, type Translations } from '../phrase.ts'
import { BROWSER_STEP_VERBS, describeBrowserSteps } from './browserSteps.ts'

type Verbs = { closing: Translations; visiting: Translations }

const VERBS: Record<'done' | 'running', Verbs> = {
  done: { closing: ['Cerré', 'We closed', 'Fechei'], visiting: ['Revisé', 'We reviewed', 'Revisei'] },
  running: { closing: ['Cerrando', 'Closing', 'Fechando'], visiting: ['Recorriendo', 'Going through', 'Percorrendo'] },
}

const createVisitPhrase =
  (tense: 'done' | 'running') =>
  (args: ToolArguments, platform: string): Translations => {
    const [es, en, pt] = VERBS[tense][args.cerrar ? 'closing' : 'visiting']
    const steps = (language: Language) =>
      describeBrowserSteps(BROWSER_STEP_VERBS[language][tense], genericPhrase('y', language), args)
    // English tests `plataforma` itself: with no platform, `platform` holds the words "a
    // platform", which would give "the a platform portal".
    return [
      `${es} el portal de ${platform}${steps('es')}`,
      `${en} the ${args.plataforma ? `${platform} portal` : 'portal'}${steps('en')}`,
      `${pt} o portal de ${platform}${steps('pt')}`,
    ]
  }

export const describePortalProgress = createVisitPhrase('running')

export const describePortalVisit = (args: ToolArguments, platformName: PlatformNamer, language: Language) =>
  renderPhrase(createVisitPhrase('done'), args, platformName, language)
