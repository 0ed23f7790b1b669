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
import { anyRecord, anyReply, replyWith, rows } from './answers.ts'
import { ask, del, get, patch, path, post, put, removes } from './call.ts'
import type { Newest } from './newest.ts'
import { sessionCalls } from './session.ts'
import type { Role, UserAccess } from './sessionRecords.ts'
import type { Kind } from './write.ts'

const recoveryCodes = replyWith<RecoveryCodes>({ recovery_codes: 'list' })
const enrollment = replyWith<TwoFactorEnrollment>({ qr: 'text', secret: 'text' })
const link = replyWith<{ token: string }>({ token: 'text' })

const twoFactor = () => get(path`/auth/2fa`, replyWith<TwoStepStatus>({}))
const sessions = () => get(path`/auth/sessions`, rows<AuthSession>)
const invites = () => get(path`/auth/invites`, rows<Invitation>)
const authUsers = () => get(path`/auth/users`, rows<TeamMember>)
const accessMeta = () => get(path`/auth/access`, replyWith<AccessMeta>({ usuarios: 'rows' }))

/** Where only the answer was lost, nobody may read that a colleague was not suspended or made administrator. */
const memberIs = (username: string, isDone: (now: TeamMember) => boolean): Kind => ({
  seen: async () => (await authUsers()).some((member) => member.username === username && isDone(member)),
})

export const accountCalls = {
  // Getting in
  login: (username: string, password: string) => ask(path`/auth/login`, { username, password }, anyRecord<SignInReply>),
  twoFactorChallenge: (challenge: string, code: string) =>
    ask(path`/auth/2fa/challenge`, { challenge, code }, anyReply),
  twoFactorEnrollStart: (challenge: string) => ask(path`/auth/2fa/enroll/start`, { challenge }, enrollment),
  twoFactorEnrollConfirm: (challenge: string, code: string) =>
    post(path`/auth/2fa/enroll/confirm`, { challenge, code }, { answer: recoveryCodes }),
  setup: (form: SetupForm, seen?: Kind['seen']) =>
    post(path`/auth/setup`, { ...form, org: form.org || undefined }, { seen }),
  signup: (form: SignupForm) => post(path`/auth/signup`, form),
  verifyEmail: (token: string) => post(path`/auth/verify-email`, { token }),
  unsubscribeWelcomeEmails: (token: string) => post(path`/auth/email-preferences`, { token }),
  resendVerification: (username: string) => post(path`/auth/resend-verification`, { username }),
  forgotPassword: (username: string) => post(path`/auth/forgot-password`, { username }),
  authorizeDesktop: (request: DesktopAuthRequest) =>
    post(path`/auth/desktop/authorize`, request, {
      answer: replyWith<{ redirect_url: string }>({ redirect_url: 'text' }),
    }),
  inviteInfo: (token: string) => get(path`/auth/invite/${token}`, replyWith<InviteInfo>({})),
  acceptInvite: (token: string, account: NewAccount, seen?: Kind<SignInReply>['seen']) =>
    post(path`/auth/invite/${token}`, account, { seen, answer: anyRecord<SignInReply> }),
  resetInfo: (token: string) => get(path`/auth/reset/${token}`, replyWith<{ username: string }>({})),
  acceptReset: (token: string, password: string, seen?: Kind<SignInReply>['seen']) =>
    post(path`/auth/reset/${token}`, { password }, { seen, answer: anyRecord<SignInReply> }),
  guestStart: (desde?: string | null) =>
    post(
      path`/guest/start`,
      { desde: desde ?? '' },
      {
        answer: anyRecord<{ existente?: boolean }>,
        seen: async () => (await sessionCalls.authStatus()).user && { existente: true },
      },
    ),
  guestClaim: (claim: GuestClaim) =>
    post(path`/guest/claim`, claim, {
      answer: anyRecord<{ delivery_failed?: boolean }>,
      seen: async () => !(await sessionCalls.me()).invitado && {},
    }),

  // The user's own security
  twoFactor,
  twoFactorSetup: () => post(path`/auth/2fa/setup`, undefined, { answer: enrollment }),
  twoFactorEnable: (code: string) => post(path`/auth/2fa/enable`, { code }, { answer: recoveryCodes }),
  twoFactorDisable: (password: string, code: string) =>
    post(path`/auth/2fa/disable`, { password, code }, { seen: async () => !(await twoFactor()).enabled }),
  twoFactorRecovery: (code: string) => post(path`/auth/2fa/recovery`, { code }, { answer: recoveryCodes }),
  changePassword: (current: string, next: string) => post(path`/auth/password`, { current, next }),
  sessions,
  dropSession: (id: string) => del(path`/auth/sessions/${id}`, undefined, removes(id, sessions)),
  dropOtherSessions: () =>
    del(path`/auth/sessions/others`, undefined, {
      seen: async () => (await sessions()).every(({ current }) => current),
    }),

  // The team, for administrators
  twoFactorReset: (username: string) =>
    post(
      path`/auth/2fa/reset`,
      { username },
      memberIs(username, (now) => !now.two_factor),
    ),
  twoFactorOrg: (required: boolean) =>
    put(path`/auth/2fa/org`, { required }, { seen: async () => (await twoFactor()).org_required === required }),
  invites,
  createInvite: (role: Role, empresas: string[] | null = null) =>
    post(path`/auth/invites`, { role, empresas }, { answer: link }),
  /** An invitation also goes when it is used: then there are more than `members`, and it was not revoked in time. */
  revokeInvite: (id: string, members?: number) =>
    del(path`/auth/invites/${id}`, undefined, {
      async seen() {
        const [open, team] = await Promise.all([invites(), authUsers()])
        return open.every((one) => one.id !== id) && team.length === members
      },
    }),
  /** A link that nobody has received opens nothing. */
  createReset: (username: string) => post(path`/auth/resets`, { username }, { answer: link, keyed: true }),
  authUsers,
  createAuthUser: (user: NewAccount & { role?: Role }) => post(path`/auth/users`, user),
  updateAuthUser: (username: string, change: { role: Role } | { disabled: boolean }) =>
    patch(
      path`/auth/users/${username}`,
      change,
      memberIs(username, (now) =>
        'role' in change ? now.role === change.role : Boolean(now.disabled) === change.disabled,
      ),
    ),
  accessMeta,
  setAccess: (username: string, grant: Newest<UserAccess>) => put(path`/auth/access/${username}`, grant),
}
