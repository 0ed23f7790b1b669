import { del, get, patch, path, post, put } from './call.ts'
import type { AuthorizationPage, Id } from './commonRecords.ts'
import type { Announcement } from './organizations.ts'
import type { Role } from './sessionRecords.ts'

export type FigmaAppSettings = { clientId: string; hasSecret: boolean; callback: string; scopes: string }

/** A new one has an empty `id`; `org` null reaches every organisation. */
export type EditedAnnouncement = Announcement & {
  published: boolean
  starts: number | null
  ends: number | null
  org: Id | null
}

export type ServiceEmail = {
  provider: string
  senderEmail: string
  senderName: string
  replyTo: string
  sendAs: unknown
  signatureName: string
  signatureRole: string
  onboardingEnabled: boolean
}

/** For the global administrators of the service. */
export const systemCalls = {
  organizations: () => get(path`/system/organizations`),
  userLimits: (org: Id) => get(path`/system/organizations/${org}/limits`),
  saveLimits: (org: Id, limit: { username: string; limit: number | null }) =>
    put(path`/system/organizations/${org}/limits`, limit),
  systemUpdateUser: (org: Id, username: string, change: { role: Role }) =>
    patch(path`/system/organizations/${org}/users/${username}`, change),
  inferenceStats: (days: number) => get(path`/system/inference?dias=${days}`),

  systemAnnouncements: () => get<{ announcements: EditedAnnouncement[] }>(path`/system/announcements`),
  saveAnnouncement: (announcement: EditedAnnouncement) =>
    put<EditedAnnouncement>(path`/system/announcements`, announcement),
  systemAdmins: () => get(path`/system/admins`),
  setSystemAdmin: (username: string, activo: boolean) => put(path`/system/admins`, { username, activo }),
  accessRequests: () => get(path`/system/access-requests`),

  serviceEmail: () => get(path`/system/service-email`),
  saveServiceEmail: (sender: ServiceEmail & { apiKey?: string }) => put(path`/system/service-email`, sender),
  testServiceEmail: () => post<{ to: string; expectedFrom: string }>(path`/system/service-email/test`),
  serviceEmailGoogle: () => get<{ email?: string | null }>(path`/system/service-email/google`),
  connectServiceEmailGoogle: (email: string) =>
    post<AuthorizationPage>(path`/system/service-email/google/start`, { email }),
  disconnectServiceEmailGoogle: () => del(path`/system/service-email/google`),
  inboxGoogle: () => get<{ ready: boolean; email?: string | null }>(path`/system/inbox-google`),
  connectInboxGoogle: (email: string) => post<AuthorizationPage>(path`/system/inbox-google/start`, { email }),

  figmaApp: () => get<FigmaAppSettings>(path`/system/figma-app`),
  saveFigmaApp: (app: { clientId: string; clientSecret?: string }) => put(path`/system/figma-app`, app),
}
