import { useChosenCompany, useCurrentUser } from '#core/session.ts'
import { composerTexts } from '#locale/texts/composer.ts'
import { useTexts } from '#locale/translate.ts'

/**
 * The name of the company that a question was about, unless the top bar shows the same company. An empty `id` means all
 * companies. Unknown after a reload.
 */
export function QuestionCompanyName({ id }: { id?: string }) {
  const t = useTexts(composerTexts)
  const chosen = useChosenCompany()?.id ?? ''
  const company = useCurrentUser()?.empresas?.find((each) => each.id === id)
  const name = id === '' ? t('composer.all_companies') : company?.nombre
  return name && id !== chosen && <p className="pt-1 text-caption text-muted">{name}</p>
}
