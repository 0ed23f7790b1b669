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
  SignInResponse,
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
const fetchTeamMembers = () => get(path`/auth/users`, rows<TeamMember>)
const fetchTeamAccess = () => get(path`/auth/access`, responseWith<AccessMeta>({ usuarios: 'rows' }))

/**
 * Returns write options for a change of a team member. After a lost response, the team's list shows whether the change
 * was made. Without this check, the user could see an error although a colleague was suspended.
 */
const appliedIfMemberChanged = (username: string, isChanged: (now: TeamMember) => boolean): WriteOptions => ({
  wasApplied: async () =>
    (await fetchTeamMembers()).some((member) => member.username === username && isChanged(member)),
})

export const accountCalls = {
  // Signing in and signing up
  login: (username: string, password: string) =>
    postReadOnly(path`/auth/login`, { username, password }, anyRecord<SignInResponse>),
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
  acceptInvite: (token: string, account: NewAccount, wasApplied?: WriteOptions<SignInResponse>['wasApplied']) =>
    post(path`/auth/invite/${token}`, account, { wasApplied, response: anyRecord<SignInResponse> }),
  resetInfo: (token: string) => get(path`/auth/reset/${token}`, responseWith<{ username: string }>({})),
  acceptReset: (token: string, password: string, wasApplied?: WriteOptions<SignInResponse>['wasApplied']) =>
    post(path`/auth/reset/${token}`, { password }, { wasApplied, response: anyRecord<SignInResponse> }),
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
   * Revokes an invitation. After a lost response, a missing invitation was either revoked or accepted. If it was
   * accepted, the team is larger than `teamSizeBefore`.
   */
  revokeInvite: (id: string, teamSizeBefore?: number) =>
    del(path`/auth/invites/${id}`, undefined, {
      async wasApplied() {
        const [open, team] = await Promise.all([fetchInvites(), fetchTeamMembers()])
        return open.every((invite) => invite.id !== id) && team.length === teamSizeBefore
      },
    }),
  /**
   * Creates a link for setting a new password. Sending the request twice is safe, because nobody has received the link
   * in a lost response.
   */
  createReset: (username: string) =>
    post(path`/auth/resets`, { username }, { response: tokenResponse, idempotent: true }),
  authUsers: fetchTeamMembers,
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
