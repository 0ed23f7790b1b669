import { useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import type { Id } from '#core/api/commonRecords.ts'
import { CheckIcon, PlusIcon } from '#locale/brivokUiIcons.ts'
import { companyTexts } from '#locale/texts/companies.ts'
import { useTexts } from '#locale/translate.ts'
import { MenuItem, MenuLabel, MenuSeparator } from '../dialogs/Menu.tsx'
import { firmQuery } from './sessionChanges.ts'

type Props = { puedeSumar: boolean; onSumar(): void; onSwitch(orgId: Id): void }

/** The entries of the user menu with which an accounting firm switches from client to client. */
export function FirmCompaniesMenu({ puedeSumar, onSumar, onSwitch }: Props) {
  const t = useTexts(companyTexts)
  const companies = useQuery(firmQuery).data?.empresas ?? []
  if (companies.length < 2 && !puedeSumar) return null
  return (
    <>
      <MenuSeparator />
      <MenuLabel>{t('estudio.titulo')}</MenuLabel>
      {companies.map(({ org_id, nombre, actual }) => (
        <MenuItem
          key={org_id}
          disabled={actual}
          aria-current={actual}
          onSelect={() => onSwitch(org_id)}
          className="data-disabled:cursor-default data-disabled:font-semibold data-disabled:opacity-100 [&>svg]:text-ok"
        >
          <span className="wrap-anywhere flex-1">{nombre}</span>
          {actual && <CheckIcon />}
        </MenuItem>
      ))}
      {puedeSumar && (
        <MenuItem onSelect={onSumar}>
          <PlusIcon />
          {t('estudio.sumar')}
        </MenuItem>
      )}

      <MenuItem asChild className="text-accent">
        <Link to="/estudio">Panel del estudio</Link>
      </MenuItem>
    </>
  )
}
