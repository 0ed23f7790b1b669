import { type UseQueryResult, useQuery } from '@tanstack/react-query'
import { aliasesQuery } from '#core/platforms/aliasesQuery.ts'
import { platformsQuery } from '#core/platforms/platformsQuery.ts'
import { meQuery } from '#core/session.ts'
import { accessTexts } from '#locale/texts/access.ts'
import { accountTexts } from '#locale/texts/account.ts'
import { useTexts } from '#locale/translate.ts'
import { type Choice, listStoreChoices } from './accessRules.ts'

export type DataLimit = {
  grantField: 'empresas' | 'plataformas' | 'comercios'
  query: UseQueryResult
  choices?: Choice[]
  title: string
  hint?: string
  /** The label of the chip that removes the limit. */
  allLabel: string
  /** The warning below the chips while none is chosen. */
  warning: string
}

/** Returns the three ways to limit which data a member sees (by company, platform and store), with their choices. */
export function useDataAccessLimits(): DataLimit[] {
  const t = useTexts(accessTexts, accountTexts)
  const me = useQuery(meQuery)
  const platforms = useQuery(platformsQuery)
  const aliases = useQuery(aliasesQuery)
  return [
    {
      grantField: 'empresas',
      query: me,
      choices: me.data?.empresas?.map(({ id, nombre }) => ({ value: id, label: nombre })),
      title: 'Empresas que puede usar',
      hint: 'El acceso se aplica también al asistente y a las descargas.',
      allLabel: 'Todas las empresas',
      warning: t('access.no_company'),
    },
    {
      grantField: 'plataformas',
      query: platforms,
      choices: platforms.data?.map(({ platform, nombre }) => ({ value: platform, label: nombre })),
      title: t('acc.platforms'),
      allLabel: t('acc.all'),
      warning: t('access.no_platform'),
    },
    {
      grantField: 'comercios',
      query: aliases,
      choices: aliases.data && listStoreChoices(aliases.data.comercios, t('acc.group')),
      title: t('acc.stores'),
      hint: t('acc.group_hint'),
      allLabel: t('acc.all_m'),
      warning: t('access.no_store'),
    },
  ]
}
