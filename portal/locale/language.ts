import { createContext, use } from 'react'
import { localStore } from '#base/storage.ts'
import { createStore, useStore } from '#base/store.ts'
import { capitalize } from '#base/text.ts'
import { currentLocale } from './regions.ts'

export const LANGUAGES = ['es', 'en', 'pt'] as const
export type Language = (typeof LANGUAGES)[number]

const CHOICE_KEY = 'brivok.idioma'

const asLanguage = (code: unknown) => LANGUAGES.find((language) => language === code)
const storedChoice = () => asLanguage(localStore.get(CHOICE_KEY))
const browserLanguage = () => asLanguage(globalThis.navigator?.language?.slice(0, 2).toLowerCase())

const startLanguage = () => storedChoice() ?? browserLanguage() ?? 'es'

const language = createStore<Language>(startLanguage())
let isFromRegion = false

/** Screen readers choose their voice by it, and browsers whether to offer a translation. */
const markDocument = () => globalThis.document?.documentElement.setAttribute('lang', language.get())
markDocument()
language.subscribe(markDocument)

export const getLanguage = language.get

/** For what a page draws, where the page speaks one language to everybody. */
export const PageLanguage = createContext<Language | undefined>(undefined)

export function useLanguage() {
  const chosen = useStore(language)
  return use(PageLanguage) ?? chosen
}

/** The user's own choice, which outlasts the page. */
export function setLanguage(code: Language) {
  if (code === getLanguage()) return
  isFromRegion = false
  localStore.set(CHOICE_KEY, code)
  language.set(code)
}

/**
 * The language of the company's region: it never overrules a choice, and Spanish never overrules the browser. It lasts
 * until a company without one is open, or nobody is signed in.
 */
export function applyRegionLanguage(code?: string | null) {
  if (storedChoice()) return
  const adopts = Boolean(code) && code !== 'es'
  if (adopts) language.set(asLanguage(code) ?? 'es')
  else if (isFromRegion) language.set(startLanguage())
  isFromRegion = adopts
}

/** For a page that speaks one language to everybody; the answer ends it. */
export function overrideLanguage(code: Language) {
  const usual = language.get()
  language.set(code)
  return () => language.set(usual)
}

const screenOverrides = createStore<readonly { code?: Language }[]>([])

/**
 * The same for what is said on such a page from outside it: questions and failures. Without a code it is for what lies
 * over the page and speaks the user's. The answer ends it.
 */
export function overrideScreenLanguage(code?: Language) {
  const screen = { code }
  screenOverrides.update((screens) => [...screens, screen])
  return () => screenOverrides.update((screens) => screens.filter((other) => other !== screen))
}

const overriddenLanguage = (screens = screenOverrides.get()) => screens.at(-1)?.code

/** The only one that the screen speaks, if it does not follow the user's. */
export const useScreenLanguageOverride = () => useStore(screenOverrides, overriddenLanguage)

export const screenLanguage = () => overriddenLanguage() ?? getLanguage()

export function pickByLanguage<T>(code: string, es: T, en: T, pt: T): T {
  if (code === 'en') return en
  return code === 'pt' ? pt : es
}

export const uiLocale = (code: string = getLanguage()) => pickByLanguage(code, 'es-AR', 'en-US', 'pt-BR')
export const numberLocale = (code: string = getLanguage()) => (code === 'en' ? 'en-US' : currentLocale())

function salutation(code: string, hour: number): string {
  if (hour < 12) return pickByLanguage(code, 'Buenos días', 'Good morning', 'Bom dia')
  if (hour < (code === 'pt' ? 18 : 20)) return pickByLanguage(code, 'Buenas tardes', 'Good afternoon', 'Boa tarde')
  return pickByLanguage(code, 'Buenas noches', 'Good evening', 'Boa noite')
}

export function greeting(name?: string | null, code = 'es'): string {
  const firstName = capitalize(name?.trim().split(/\s+/)[0]?.toLocaleLowerCase(uiLocale(code)))
  const opening = salutation(code, new Date().getHours())
  return firstName ? `${opening}, ${firstName}` : opening
}
