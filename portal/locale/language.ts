import { createContext, use } from 'react'
import { localStore } from '#base/storage.ts'
import { createStore, useStore } from '#base/store.ts'
import { capitalize } from '#base/text.ts'
import { currentLocale } from './regions.ts'

export const LANGUAGES = ['es', 'en', 'pt'] as const
export type Language = (typeof LANGUAGES)[number]

const LANGUAGE_KEY = 'brivok.idioma'

const parseLanguage = (code: unknown) => LANGUAGES.find((language) => language === code)
const storedLanguage = () => parseLanguage(localStore.get(LANGUAGE_KEY))
const browserLanguage = () => parseLanguage(globalThis.navigator?.language?.slice(0, 2).toLowerCase())

const initialLanguage = () => storedLanguage() ?? browserLanguage() ?? 'es'

const language = createStore<Language>(initialLanguage())
let isFromRegion = false

/**
 * Sets the `lang` attribute of the page. Screen readers choose their voice by it, and browsers decide whether to offer
 * a translation.
 */
const setDocumentLanguage = () => globalThis.document?.documentElement.setAttribute('lang', language.get())
setDocumentLanguage()
language.subscribe(setDocumentLanguage)

export const getLanguage = language.get

/** The language of a part of the page that is not in the user's language. */
export const PageLanguageContext = createContext<Language | undefined>(undefined)

export function useLanguage() {
  const chosen = useStore(language)
  return use(PageLanguageContext) ?? chosen
}

/** Sets the language that the user has chosen, and stores it. */
export function setLanguage(code: Language) {
  if (code === getLanguage()) return
  isFromRegion = false
  localStore.set(LANGUAGE_KEY, code)
  language.set(code)
}

/**
 * Uses the language of the company's region, unless the user has chosen a language. If there is no region, or its
 * language is Spanish, uses the browser's language.
 */
export function adoptLanguage(code?: string | null) {
  if (storedLanguage()) return
  const usesRegionLanguage = Boolean(code) && code !== 'es'
  if (usesRegionLanguage) language.set(parseLanguage(code) ?? 'es')
  else if (isFromRegion) language.set(initialLanguage())
  isFromRegion = usesRegionLanguage
}

/** Shows a page in the same language to every user. Returns a function that restores the previous language. */
export function overrideUserLanguage(code: Language) {
  const previous = language.get()
  language.set(code)
  return () => language.set(previous)
}

const screenOverrides = createStore<readonly { code?: Language }[]>([])

/**
 * Sets the language of the dialogs and error messages that a page opens. Without `code`, it is the user's language: the
 * settings need that if they are opened above a page in another language. Returns a function that ends this.
 */
export function overrideScreenLanguage(code?: Language) {
  const override = { code }
  screenOverrides.update((overrides) => [...overrides, override])
  return () => screenOverrides.update((overrides) => overrides.filter((other) => other !== override))
}

const overriddenLanguage = (overrides = screenOverrides.get()) => overrides.at(-1)?.code

/** Returns the language of the current page, if it is not the user's language. */
export const useScreenLanguageOverride = () => useStore(screenOverrides, overriddenLanguage)

export const screenLanguage = () => overriddenLanguage() ?? getLanguage()

export function pickByLanguage<T>(code: string, es: T, en: T, pt: T): T {
  if (code === 'en') return en
  return code === 'pt' ? pt : es
}

export const uiLocale = (code: string = getLanguage()) => pickByLanguage(code, 'es-AR', 'en-US', 'pt-BR')
export const numberLocale = (code: string = getLanguage()) => (code === 'en' ? 'en-US' : currentLocale())

function greetingForHour(code: string, hour: number): string {
  if (hour < 12) return pickByLanguage(code, 'Buenos días', 'Good morning', 'Bom dia')
  if (hour < (code === 'pt' ? 18 : 20)) return pickByLanguage(code, 'Buenas tardes', 'Good afternoon', 'Boa tarde')
  return pickByLanguage(code, 'Buenas noches', 'Good evening', 'Boa noite')
}

export function greeting(name?: string | null, code = 'es'): string {
  const firstName = capitalize(name?.trim().split(/\s+/)[0]?.toLocaleLowerCase(uiLocale(code)))
  const opening = greetingForHour(code, new Date().getHours())
  return firstName ? `${opening}, ${firstName}` : opening
}
