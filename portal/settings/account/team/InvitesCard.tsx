/*
 * Creates invitation links and lists the open invitations, which can be revoked. `InviteForm`
 * collects company and role and passes them to `create`, which requests a token and keeps it as
 * `link` for copying. The list comes from its own query, which both actions refresh. The token is
 * held only in this component's state, together with the ids that were listed before it was
 * created, so that `revoke` can tell whether the shown link has just become useless.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { Role } from '#core/api/sessionRecords.ts'
import { useCurrentUser } from '#core/session.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { StickyMessage } from '#kit/actions/StickyMessage.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { formatDateTime } from '#locale/formatDates.ts'
import { accountTexts } from '#locale/texts/account.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneRow, PaneRows, PaneRowsSkeleton } from '../../parts/PaneRows.tsx'
import { RowButton } from '../../parts/RowButton.tsx'
import { SMALL_STATE } from '../../parts/smallStates.tsx'
import { invitesQuery, teamQuery } from '../accountQueries.ts'
import { CopyLinkField } from './CopyLinkField.tsx'

/**
 * Only a label for the user. The request carries `null` instead of a list when no single company
 * is chosen.
 */
const ALL_COMPANIES = 'Todas las empresas'

/**
 * `companies` is null for all companies, otherwise a list with the one chosen id. `companyName` is
 * not sent but shown above the new link.
 */
type FormProps = { busy: boolean; onCreate: (role: Role, companies: string[] | null, companyName: string) => void }

function InviteForm({ busy, onCreate }: FormProps) {
  const t = useTexts(accountTexts)
  const companies = useCurrentUser()?.empresas ?? []
  // Both choices share one state, so picking a company sets the role back to `member` in the same
  // update. An empty `company` stands for all companies, and only then can the role be changed.
  const [{ company, role }, setChoice] = useState({ company: '', role: 'member' as Role })
  // Select values are text, so the id is converted before comparing: a company with id 7 matches
  // `'7'`.
  const companyName = companies.find(({ id }) => String(id) === company)?.nombre ?? ALL_COMPANIES
  return (
    <div className="flex flex-wrap items-end gap-3">
      <Field label="Empresa" className="flex-2 basis-56">
        {/* An administrator sees every company, so an invitation to a single company is always for a member. */}
        <Select value={company} onChange={({ target }) => setChoice({ company: target.value, role: 'member' })}>
          <option value="">{ALL_COMPANIES}</option>
          {renderOptions(companies.map(({ id, nombre }) => [id, nombre]))}
        </Select>
      </Field>
      <Field label={t('acc.invite_role')} className="flex-1 basis-40">
        <Select
          value={role}
          disabled={company !== ''}
          onChange={({ target }) => setChoice({ company, role: target.value as Role })}
        >
          <option value="member">{t('acc.user')}</option>
          <option value="admin">{t('acc.admin')}</option>
        </Select>
      </Field>
      <Button
        variant="dark"
        aria-disabled={busy}
        onClick={() => onCreate(role, company ? [company] : null, companyName)}
        className="min-w-48"
      >
        {t(busy ? 'acc.generating' : 'acc.gen')}
      </Button>
    </div>
  )
}

export function InvitesCard() {
  const t = useTexts(accountTexts)
  const cache = useQueryClient()
  const invites = useQuery(invitesQuery)
  // Separate actions keep the busy states and errors apart: a failed revocation is reported at the
  // bottom and does not block creating a link.
  const [creation, revocation] = [useAction(), useAction()]
  // The server does not say which invitation the new link belongs to. It is the one whose id is not among `earlierIds`.
  const [link, setLink] = useState<{ token: string; role: Role; companyName: string; earlierIds?: string[] }>()
  const invitationLabel = (role: Role) =>
    `${t('acc.invite')} ${t(role === 'admin' ? 'acc.invite_admin' : 'acc.invite_user')}`

  function create(role: Role, companies: string[] | null, companyName: string) {
    // Taken before the request, because the refreshed list will contain the new invitation. Stays
    // undefined if the list has not loaded yet.
    const earlierIds = invites.data?.map(({ id }) => id)
    async function createLink() {
      const { token } = await apiClient.createInvite(role, companies)
      // Reached only after the server has answered, so a failed attempt leaves the previous link
      // on screen.
      setLink({ token, role, companyName, earlierIds })
    }
    void creation.run(createLink, { refresh: ['auth-invites'], advice: t('acc.invite_lost'), safeToRepeat: true })
  }

  async function revoke(id: string) {
    // Reads the number of team members from the cache at the moment of the write, without
    // subscribing the card to that query. It is undefined if the team has not been loaded.
    const write = () => apiClient.revokeInvite(id, cache.getQueryData(teamQuery.queryKey)?.length)
    const revoked = await revocation.run(write, { refresh: ['auth-invites', 'auth-users', 'access-meta'] })
    // With `earlierIds` of `['a']`, revoking `b` hides the link and revoking `a` keeps it. If the
    // earlier ids are unknown, the comparison with `false` fails and the link stays. The check
    // against `shown` protects a newer link that was created while the revocation was running,
    // since `link` is still the one from the click.
    if (revoked && link?.earlierIds?.includes(id) === false) setLink((shown) => (shown === link ? undefined : shown))
  }

  return (
    <div className="flex flex-col gap-3 rounded-control bg-soft p-3.5">
      <InviteForm busy={creation.busy} onCreate={create} />
      <p className="text-caption text-muted">{t('acc.invite_hint')}</p>
      <ActionLine error={creation.error} />
      {link && (
        <div className="flex flex-col gap-1.5">
          {/* Repeat for whom the link was created, because the selects above may have been changed since. */}
          <p className="font-semibold text-compact">{`${invitationLabel(link.role)} · ${link.companyName}`}</p>
          <CopyLinkField path={`/invite/${encodeURIComponent(link.token)}`} />
        </div>
      )}
      <ScreenState
        query={invites}
        loading={<PaneRowsSkeleton rows={1} />}
        failed={t('acc.invites_failed')}
        className={SMALL_STATE}
      >
        {(open) => (
          <PaneRows className="border-line border-t pt-3">
            {open.map(({ id, role, expires_at }) => (
              <PaneRow
                key={id}
                title={
                  <>
                    {invitationLabel(role)}{' '}
                    <span className="font-normal text-muted">
                      · {t('acc.invite_exp')} {formatDateTime(expires_at)}
                    </span>
                  </>
                }
              >
                <RowButton danger aria-disabled={revocation.busy} onClick={() => revoke(id)}>
                  {t('acc.revoke')}
                </RowButton>
              </PaneRow>
            ))}
          </PaneRows>
        )}
      </ScreenState>
      <StickyMessage>
        <ActionLine error={revocation.error} />
      </StickyMessage>
    </div>
  )
}
