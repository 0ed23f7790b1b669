import { useChosenCompany, useCurrentUser } from '#core/session.ts'

/**
 * The name of the company that a question was about, unless the top bar shows the same company. Unknown after a reload.
 */
export function QuestionCompanyName({ id }: { id?: string }) {
  const chosen = useChosenCompany()?.id
  const name = useCurrentUser()?.empresas?.find((company) => company.id === id)?.nombre
  return name && id !== chosen && <p className="pt-1 text-caption text-muted">{name}</p>
}
