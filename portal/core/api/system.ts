import { ask, del, get, patch, path, post, put, sets } from './call.ts'
import type { AuthorizationPage, Id } from './commonRecords.ts'
import type { Newest } from './newest.ts'
import type { Role } from './sessionRecords.ts'
import type {
  AccessRequestEntry,
  EditedAnnouncement,
  InboxGoogleState,
  InferenceStats,
  OrganizationEntry,
  OrganizationLimits,
  OrganizationUser,
  SenderGoogleState,
  ServiceEmailSettings,
  SystemAdminEntry,
} from './systemRecords.ts'

export type FigmaAppSettings = { clientId: string; hasSecret: boolean; callback: string; scopes: string }

/** For the global administrators of the service. */
const userLimits = (org: Id) => get<OrganizationLimits>(path`/system/organizations/${org}/limits`)
const serviceEmailGoogle = () => get<SenderGoogleState>(path`/system/service-email/google`)

export const systemCalls = {
  organizations: () => get<{ empresas: OrganizationEntry[] }>(path`/system/organizations`),
  userLimits,
  saveLimits: (org: Id, limit: { username: string; limit: number | null }) =>
    put(path`/system/organizations/${org}/limits`, limit),
  systemUpdateUser: (org: Id, username: string, change: { role: Role }) =>
    patch(
      path`/system/organizations/${org}/users/${username}`,
      change,
      sets<OrganizationUser>({ username, ...change }, async () => (await userLimits(org)).users),
    ),
  inferenceStats: (days: number) => get<InferenceStats>(path`/system/inference?dias=${days}`),

  systemAnnouncements: () => get<{ announcements: EditedAnnouncement[] }>(path`/system/announcements`),
  saveAnnouncement: (announcement: Newest<EditedAnnouncement>) =>
    put<EditedAnnouncement>(path`/system/announcements`, announcement, { once: !announcement.id }),
  systemAdmins: () => get<{ administradores: SystemAdminEntry[] }>(path`/system/admins`),
  setSystemAdmin: (username: string, activo: boolean) => put(path`/system/admins`, { username, activo }),
  accessRequests: () => get<{ requests: AccessRequestEntry[] }>(path`/system/access-requests`),

  serviceEmail: () => get<ServiceEmailSettings>(path`/system/service-email`),
  saveServiceEmail: (sender: Newest<ServiceEmailSettings & { apiKey?: string }>) =>
    put(path`/system/service-email`, sender, { secret: true }),
  testServiceEmail: () => post<{ to: string; expectedFrom: string }>(path`/system/service-email/test`),
  serviceEmailGoogle,
  connectServiceEmailGoogle: (email: string) =>
    ask<AuthorizationPage>(path`/system/service-email/google/start`, { email }),
  disconnectServiceEmailGoogle: () =>
    del(path`/system/service-email/google`, undefined, { seen: async () => !(await serviceEmailGoogle()).email }),
  inboxGoogle: () => get<InboxGoogleState>(path`/system/inbox-google`),
  connectInboxGoogle: (email: string) => ask<AuthorizationPage>(path`/system/inbox-google/start`, { email }),

  figmaApp: () => get<FigmaAppSettings>(path`/system/figma-app`),
  saveFigmaApp: (app: Newest<{ clientId: string; clientSecret?: string }>) =>
    put(path`/system/figma-app`, app, { secret: true }),
}
