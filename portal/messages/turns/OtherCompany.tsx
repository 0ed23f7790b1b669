import { useChosenCompany, useCurrentUser } from '#core/session.ts'

/** Names the company that a question was about, unless the top bar names it. After a reload the company is unknown. */
export function OtherCompany({ id }: { id?: string }) {
  const chosen = useChosenCompany()?.id
  const name = useCurrentUser()?.empresas?.find((company) => company.id === id)?.nombre
  return name && id !== chosen && <p className="pt-1 text-caption text-muted">{name}</p>
}
