import { type ReactNode, useState } from 'react'
import type { CurrentUser } from '#core/api/sessionRecords.ts'
import { useCurrentUser } from '#core/session.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { closeFormsAfterConfirmation } from '#kit/fields/useLeaveCheck.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { accountTexts } from '#locale/texts/account.ts'
import { settingsTexts } from '#locale/texts/settings.ts'
import { type TextKey, useTexts } from '#locale/translate.ts'
import { PaneGrid } from '../parts/PaneCard.tsx'
import { PaneRowsSkeleton } from '../parts/PaneRows.tsx'
import { SubTabs } from '../parts/SubTabs.tsx'
import { ConnectedAppsCard } from './ai/ConnectedAppsCard.tsx'
import { ConnectYourAiCard } from './ai/ConnectYourAiCard.tsx'
import { CountryCard } from './company/CountryCard.tsx'
import { WorkspaceNameCard } from './company/WorkspaceNameCard.tsx'
import { ChangePasswordCard } from './security/ChangePasswordCard.tsx'
import { SessionsCard } from './security/SessionsCard.tsx'
import { TwoStepCard } from './security/TwoStepCard.tsx'
import { UsersCard } from './team/UsersCard.tsx'

const SystemPane = lazyComponent(() => import('../system/SystemPane.tsx'), 'SystemPane')

type SubTab = { value: string; label: TextKey<typeof accountTexts>; cards: ReactNode }

const createMyAccountSubTab = (user?: CurrentUser): SubTab => ({
  value: 'cuenta',
  label: 'acc.tab_own',
  cards: (
    <>
      <PaneGrid>
        <ChangePasswordCard username={user?.username} />
        <TwoStepCard />
      </PaneGrid>
      <SessionsCard />
    </>
  ),
})

const createCompanySubTab = ({ username, org, personal = false }: CurrentUser): SubTab => ({
  value: 'empresa',
  label: personal ? 'acc.tab_personal' : 'acc.tab_company',
  cards: (
    <>
      <PaneGrid>
        <WorkspaceNameCard nombre={org ?? ''} personal={personal} />
        <CountryCard personal={personal} />
      </PaneGrid>
      <UsersCard me={username} />
    </>
  ),
})

const createAiAppsSubTab = (admin: boolean): SubTab => ({
  value: 'integraciones',
  label: 'acc.tab_ai',
  cards: (
    <PaneGrid className="@2xl:grid-cols-[6fr_5fr]">
      <ConnectYourAiCard />
      <ConnectedAppsCard admin={admin} />
    </PaneGrid>
  ),
})

const SYSTEM_SUB_TAB: SubTab = {
  value: 'sistema',
  label: 'acc.tab_system',
  cards: (
    <ErrorBoundary loading={<PaneRowsSkeleton rows={4} />}>
      <SystemPane />
    </ErrorBoundary>
  ),
}

function SignedInAs({ name, username, org, system_admin }: Partial<CurrentUser>) {
  const t = useTexts(accountTexts)
  return (
    <div className="wrap-anywhere min-w-0">
      <p className="text-caption text-muted">{t('acc.logged_as')}</p>
      <p className="flex flex-wrap items-center gap-x-2 font-semibold text-card">
        {name}
        {system_admin && <Pill tone="accent">Administrador global de BRIVOK</Pill>}
      </p>
      <p className="text-muted text-note">{[username, org].filter(Boolean).join(' · ')}</p>
    </div>
  )
}

export function AccountTab() {
  const t = useTexts(accountTexts, settingsTexts)
  const user = useCurrentUser()
  const [chosen, setChosen] = useState<string>()
  const admin = user?.role === 'admin'
  const own = createMyAccountSubTab(user)
  const tabs = [
    own,
    ...(admin ? [createCompanySubTab(user)] : []),
    createAiAppsSubTab(admin),
    ...(user?.system_admin ? [SYSTEM_SUB_TAB] : []),
  ]
  const shown = tabs.find(({ value }) => value === chosen) ?? own

  return (
    <SubTabs
      heading={<SignedInAs {...user} />}
      label={t('set.cuenta')}
      items={tabs.map(({ value, label }) => ({ value, label: t(label) }))}
      value={shown.value}
      onChange={(value) => value !== shown.value && closeFormsAfterConfirmation('settings', () => setChosen(value))}
    >
      {shown.cards}
    </SubTabs>
  )
}
