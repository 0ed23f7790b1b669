import type { Language } from '#locale/language.ts'
import { accountTexts } from '#locale/texts/account.ts'
import { securityTexts } from '#locale/texts/security.ts'
import { textsIn } from '#locale/translate.ts'

// The order matters, because a user agent also contains other names: Edge also says "Chrome", iPhones say "like Mac OS
// X", and Android says "Linux".
const BROWSERS = { 'Edg/': 'Edge', 'OPR/': 'Opera', 'Chrome/': 'Chrome', 'Firefox/': 'Firefox', 'Safari/': 'Safari' }
const SYSTEMS = { Windows: 'Windows', iPhone: 'iOS', iPad: 'iOS', 'Mac OS': 'Mac', Android: 'Android', Linux: 'Linux' }

const findNameInUserAgent = (names: Record<string, string>, userAgent: string) =>
  Object.entries(names).find(([mark]) => userAgent.includes(mark))?.[1]

export function deviceLabel(userAgent: string | null | undefined, language: Language = 'es'): string {
  const t = textsIn(language, accountTexts, securityTexts)
  if (!userAgent) return t('acc.unknown')
  return [findNameInUserAgent(BROWSERS, userAgent) ?? t('security.browser'), findNameInUserAgent(SYSTEMS, userAgent)]
    .filter(Boolean)
    .join(' · ')
}
