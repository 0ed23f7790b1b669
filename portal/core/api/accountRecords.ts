import type { Permission, Role, UserAccess } from './sessionRecords.ts'

/** A sign-in that still needs its second step. With `enroll` the user must set that step up first. */
export type TwoFactorPending = { challenge: string; kind: 'login' | 'enroll' }
/** The response to a sign-in. Without `two_factor` the user is signed in. */
export type SignInResponse = { two_factor?: TwoFactorPending }
export type TwoFactorEnrollment = { qr: string; secret: string }
export type RecoveryCodes = { recovery_codes: string[] }
export type TwoStepStatus = { enabled: boolean; org_required: boolean; recovery_left: number }

export type NewAccount = { name: string; username: string; password: string }
export type SetupForm = NewAccount & { org?: string }
export type AccountKind = 'personal' | 'empresa'
export type SignupForm = NewAccount & { org: string; pais: string; cuenta: AccountKind }
export type GuestClaim = { name: string; empresa: string; email: string; password: string }

export type DesktopAuthRequest = { redirect_uri: string; state: string; code_challenge: string }

export type InviteInfo = { org: string; role: Role }
export type Invitation = { id: string; role: Role; expires_at: string }
export type AuthSession = { id: string; ua: string; ip?: string; created_at: string; current: boolean }

export type TeamMember = {
  username: string
  name: string
  role: Role
  /** Whether the user works for the company that runs the service. */
  staff?: boolean
  disabled?: boolean
  two_factor?: boolean
}

export type AccessMeta = {
  perfiles: Record<string, { nombre: string; permisos: Permission[] }>
  permisos: Partial<Record<Permission, string>>
  usuarios: Array<{ username: string; acceso: UserAccess }>
}
