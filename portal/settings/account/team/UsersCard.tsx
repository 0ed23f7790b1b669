import { useQuery } from '@tanstack/react-query'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { UserGroupIcon } from '#locale/brivokUiIcons.ts'
import { accountTexts } from '#locale/texts/account.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'
import { PaneRows, PaneRowsSkeleton } from '../../parts/PaneRows.tsx'
import { SMALL_STATE } from '../../parts/smallStates.tsx'
import { accessMetaQuery, teamQuery } from '../accountQueries.ts'
import { InvitesCard } from './InvitesCard.tsx'
import { TeamTwoStepSwitch } from './TeamTwoStepSwitch.tsx'
import { UserRow } from './UserRow.tsx'

export function UsersCard({ me }: { me: string }) {
  const t = useTexts(accountTexts)
  const team = useQuery(teamQuery)
  const meta = useQuery(accessMetaQuery)
  return (
    <PaneCard mark={<UserGroupIcon />} title={t('acc.team')} description={t('acc.team_hint')}>
      {/* List the members even if their permissions fail to load: suspending someone cannot wait. */}
      {team.isSuccess && (
        <ScreenState query={meta} loading={null} failed={t('acc.access_failed')} className={SMALL_STATE}>
          {() => null}
        </ScreenState>
      )}
      <ScreenState query={team} loading={<PaneRowsSkeleton rows={3} />} className={SMALL_STATE}>
        {(members) => (
          <PaneRows>
            {members.map((member) => (
              <UserRow key={member.username} member={member} me={me} meta={meta.data} />
            ))}
          </PaneRows>
        )}
      </ScreenState>
      <TeamTwoStepSwitch />
      <InvitesCard />
    </PaneCard>
  )
}
