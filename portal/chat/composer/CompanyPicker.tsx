import { queryOptions, useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import { useChosenCompany } from '#core/session.ts'
import { classNames } from '#core/ui/classNames.ts'
import { Menu, MenuContent, MenuRadioGroup, MenuRadioItem, MenuTrigger } from '#kit/dialogs/Menu.tsx'
import { useClientLabel } from '#kit/topbar/useClientLabel.ts'
import { ChevronDownIcon, CompaniesIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { composerTexts } from '#locale/texts/composer.ts'
import { useTexts } from '#locale/translate.ts'
import { CHOICE_BUTTON, MENU_ABOVE } from './toolStyles.ts'

export const companiesQuery = queryOptions({ queryKey: ['sociedades'], queryFn: () => apiClient.sociedades() })

/**
 * Selects the company that the message is about. An empty `value` means the company chosen in the top bar, or all
 * companies if none is chosen there.
 */
export function CompanyPicker({ value, onChange }: { value: string; onChange: (id: string) => void }) {
  const t = useTexts(composerTexts)
  const { data: companies } = useQuery(companiesQuery)
  const topBarCompany = useChosenCompany()
  const clientLabel = useClientLabel()
  if (!companies?.length) return null
  const others = companies.filter(({ id }) => id !== topBarCompany?.id)
  const chosen = others.find(({ id }) => id === value)
  const allLabel = t('composer.all_companies')
  return (
    <Menu>
      <MenuTrigger
        title={chosen?.nombre ?? t('composer.company')}
        className={classNames(CHOICE_BUTTON, 'max-w-[40%]', chosen && 'bg-accent-soft text-accent')}
      >
        <CompaniesIcon />
        <span
          className={classNames(
            'truncate in-data-resting:sr-only',
            // In a narrow composer, show the name in two lines. In one line, similar names would be cut to the same
            // text.
            chosen
              ? '@max-lg:line-clamp-2 @max-lg:whitespace-normal @max-lg:text-left @max-lg:text-caption @max-lg:leading-tight @max-xs:sr-only'
              : '@max-lg:sr-only',
          )}
        >
          {(chosen ?? topBarCompany)?.nombre ?? (clientLabel || allLabel)}
        </span>
        <ChevronDownIcon className="@max-lg:hidden in-data-resting:hidden" />
      </MenuTrigger>
      <MenuContent {...MENU_ABOVE}>
        <MenuRadioGroup value={chosen?.id ?? ''} onValueChange={onChange}>
          <MenuRadioItem value="">{topBarCompany?.nombre ?? allLabel}</MenuRadioItem>
          {others.map(({ id, nombre, registros }) => (
            <MenuRadioItem key={id} value={id}>
              <span className="wrap-anywhere flex-1">{nombre}</span>
              <span className="figures pl-4 text-caption text-muted">{formatNumber(registros)}</span>
            </MenuRadioItem>
          ))}
        </MenuRadioGroup>
      </MenuContent>
    </Menu>
  )
}
