import type {
  AccessMeta,
  AuthSession,
  DesktopAuthRequest,
  GuestClaim,
  Invitation,
  InviteInfo,
  NewAccount,
  RecoveryCodes,
  SetupForm,
  SignInReply,
  SignupForm,
  TeamMember,
  TwoFactorEnrollment,
  TwoStepStatus,
} from './accountRecords.ts'
import { appliedIfRemoved, del, get, patch, path, post, postReadOnly, put } from './call.ts'
import type { MergedWithNewest } from './concurrentChanges.ts'
import { anyRecord, anyResponse, responseWith, rows } from './responseChecks.ts'
import { sessionCalls } from './session.ts'
import type { Role, UserAccess } from './sessionRecords.ts'
import type { WriteOptions } from './write.ts'

const recoveryCodesResponse = responseWith<RecoveryCodes>({ recovery_codes: 'list' })
const enrollmentResponse = responseWith<TwoFactorEnrollment>({ qr: 'text', secret: 'text' })
const tokenResponse = responseWith<{ token: string }>({ token: 'text' })

const fetchTwoFactorStatus = () => get(path`/auth/2fa`, responseWith<TwoStepStatus>({}))
const fetchSessions = () => get(path`/auth/sessions`, rows<AuthSession>)
const fetchInvites = () => get(path`/auth/invites`, rows<Invitation>)
const fetchAuthUsers = () => get(path`/auth/users`, rows<TeamMember>)
const fetchTeamAccess = () => get(path`/auth/access`, responseWith<AccessMeta>({ usuarios: 'rows' }))

/**
 * Returns write options that look in the team's list, after a lost response, whether the change was made. Otherwise the
 * error could say that a colleague was not suspended, although they were.
 */
const appliedIfMemberChanged = (username: string, isChanged: (now: TeamMember) => boolean): WriteOptions => ({
  wasApplied: async () => (await fetchAuthUsers()).some((member) => member.username === username && isChanged(member)),
})

export const accountCalls = {
  // Signing in and signing up
  login: (username: string, password: string) =>
    postReadOnly(path`/auth/login`, { username, password }, anyRecord<SignInReply>),
  twoFactorChallenge: (challenge: string, code: string) =>
    postReadOnly(path`/auth/2fa/challenge`, { challenge, code }, anyResponse),
  twoFactorEnrollStart: (challenge: string) =>
    postReadOnly(path`/auth/2fa/enroll/start`, { challenge }, enrollmentResponse),
  twoFactorEnrollConfirm: (challenge: string, code: string) =>
    post(path`/auth/2fa/enroll/confirm`, { challenge, code }, { response: recoveryCodesResponse }),
  setup: (form: SetupForm, wasApplied?: WriteOptions['wasApplied']) =>
    post(path`/auth/setup`, { ...form, org: form.org || undefined }, { wasApplied }),
  signup: (form: SignupForm) => post(path`/auth/signup`, form),
  verifyEmail: (token: string) => post(path`/auth/verify-email`, { token }),
  unsubscribeWelcomeEmails: (token: string) => post(path`/auth/email-preferences`, { token }),
  resendVerification: (username: string) => post(path`/auth/resend-verification`, { username }),
  forgotPassword: (username: string) => post(path`/auth/forgot-password`, { username }),
  authorizeDesktop: (request: DesktopAuthRequest) =>
    post(path`/auth/desktop/authorize`, request, {
      response: responseWith<{ redirect_url: string }>({ redirect_url: 'text' }),
    }),
  inviteInfo: (token: string) => get(path`/auth/invite/${token}`, responseWith<InviteInfo>({})),
  acceptInvite: (token: string, account: NewAccount, wasApplied?: WriteOptions<SignInReply>['wasApplied']) =>
    post(path`/auth/invite/${token}`, account, { wasApplied, response: anyRecord<SignInReply> }),
  resetInfo: (token: string) => get(path`/auth/reset/${token}`, responseWith<{ username: string }>({})),
  acceptReset: (token: string, password: string, wasApplied?: WriteOptions<SignInReply>['wasApplied']) =>
    post(path`/auth/reset/${token}`, { password }, { wasApplied, response: anyRecord<SignInReply> }),
  guestStart: (desde?: string | null) =>
    post(
      path`/guest/start`,
      { desde: desde ?? '' },
      {
        response: anyRecord<{ existente?: boolean }>,
        wasApplied: async () => (await sessionCalls.authStatus()).user && { existente: true },
      },
    ),
  guestClaim: (claim: GuestClaim) =>
    post(path`/guest/claim`, claim, {
      response: anyRecord<{ delivery_failed?: boolean }>,
      wasApplied: async () => !(await sessionCalls.me()).invitado && {},
    }),

  // The user's own security
  twoFactor: fetchTwoFactorStatus,
  twoFactorSetup: () => post(path`/auth/2fa/setup`, undefined, { response: enrollmentResponse }),
  twoFactorEnable: (code: string) => post(path`/auth/2fa/enable`, { code }, { response: recoveryCodesResponse }),
  twoFactorDisable: (password: string, code: string) =>
    post(
      path`/auth/2fa/disable`,
      { password, code },
      { wasApplied: async () => !(await fetchTwoFactorStatus()).enabled },
    ),
  twoFactorRecovery: (code: string) => post(path`/auth/2fa/recovery`, { code }, { response: recoveryCodesResponse }),
  changePassword: (current: string, next: string) => post(path`/auth/password`, { current, next }),
  sessions: fetchSessions,
  dropSession: (id: string) => del(path`/auth/sessions/${id}`, undefined, appliedIfRemoved(id, fetchSessions)),
  dropOtherSessions: () =>
    del(path`/auth/sessions/others`, undefined, {
      wasApplied: async () => (await fetchSessions()).every(({ current }) => current),
    }),

  // The team, for administrators
  twoFactorReset: (username: string) =>
    post(
      path`/auth/2fa/reset`,
      { username },
      appliedIfMemberChanged(username, (now) => !now.two_factor),
    ),
  twoFactorOrg: (required: boolean) =>
    put(
      path`/auth/2fa/org`,
      { required },
      { wasApplied: async () => (await fetchTwoFactorStatus()).org_required === required },
    ),
  invites: fetchInvites,
  createInvite: (role: Role, empresas: string[] | null = null) =>
    post(path`/auth/invites`, { role, empresas }, { response: tokenResponse }),
  /**
   * Revokes an invitation. `members` is the team's size before the click: a used invitation disappears from the list
   * too, but then the team has grown, and the invitation was not revoked in time.
   */
  revokeInvite: (id: string, members?: number) =>
    del(path`/auth/invites/${id}`, undefined, {
      async wasApplied() {
        const [open, team] = await Promise.all([fetchInvites(), fetchAuthUsers()])
        return open.every((invite) => invite.id !== id) && team.length === members
      },
    }),
  /** Can be repeated: if the response is lost, nobody has received the first link. */
  createReset: (username: string) =>
    post(path`/auth/resets`, { username }, { response: tokenResponse, idempotent: true }),
  authUsers: fetchAuthUsers,
  createAuthUser: (user: NewAccount & { role?: Role }) => post(path`/auth/users`, user),
  updateAuthUser: (username: string, change: { role: Role } | { disabled: boolean }) =>
    patch(
      path`/auth/users/${username}`,
      change,
      appliedIfMemberChanged(username, (now) =>
        'role' in change ? now.role === change.role : Boolean(now.disabled) === change.disabled,
      ),
    ),
  accessMeta: fetchTeamAccess,
  setAccess: (username: string, grant: MergedWithNewest<UserAccess>) => put(path`/auth/access/${username}`, grant),
}
