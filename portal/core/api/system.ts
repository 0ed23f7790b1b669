/*
 * Builds the requests with which global administrators manage organizations, limits,
 * announcements, email senders and the Figma app. An entry joins a path with the check of its
 * reply or with options for a write, and the helpers of `call.ts` do the sending. Two reads stand
 * outside the object because they have a second use: after a role change or a Google
 * disconnection, they supply the server's present state for comparison. No state is kept here
 * between calls.
 */
import { appliedIfSaved, del, get, patch, path, post, postReadOnly, put } from './call.ts'
import type { AuthorizationPage, Id } from './commonRecords.ts'
import type { MergedWithNewest } from './concurrentChanges.ts'
import { anyRecord, createdRecord, responseWith } from './responseChecks.ts'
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

/**
 * Shared by `userLimits` and `systemUpdateUser`. The check names only `users`, since the block
 * with the company's own usage has no fixed field name.
 */
const fetchUserLimits = (org: Id) =>
  get(path`/system/organizations/${org}/limits`, responseWith<OrganizationLimits>({ users: 'rows' }))
const fetchSenderGoogleState = () => get(path`/system/service-email/google`, responseWith<SenderGoogleState>({}))

/** Calls for the global administrators of the service. */
export const systemCalls = {
  organizations: () =>
    get(path`/system/organizations`, responseWith<{ empresas: OrganizationEntry[] }>({ empresas: 'rows' })),
  userLimits: fetchUserLimits,
  // The user is named in the body, not in the path. A `limit` of null means the shared allowance
  // of the company, so it is not the same as 0.
  saveLimits: (org: Id, limit: { username: string; limit: number | null }) =>
    put(path`/system/organizations/${org}/limits`, limit),
  // For the username `ana`, the expected record is `{ username: 'ana', role }` with the role just
  // sent. The last argument is a function, so the list is not fetched before the helper calls it,
  // and it reads the same `org` that was patched.
  systemUpdateUser: (org: Id, username: string, change: { role: Role }) =>
    patch(
      path`/system/organizations/${org}/users/${username}`,
      change,
      appliedIfSaved<OrganizationUser>({ username, ...change }, async () => (await fetchUserLimits(org)).users),
    ),
  // `sin_uso` is checked as a `list` because its entries are plain strings; the fields marked
  // `rows` hold records.
  inferenceStats: (days: number) =>
    get(
      path`/system/inference?dias=${days}`,
      responseWith<InferenceStats>({
        costo_por_actor: 'rows',
        modelos: 'rows',
        costo_por_tipo: 'rows',
        herramientas: 'rows',
        con_fallas: 'rows',
        rutas_lentas: 'rows',
        sin_uso: 'list',
      }),
    ),

  systemAnnouncements: () =>
    get(path`/system/announcements`, responseWith<{ announcements: EditedAnnouncement[] }>({ announcements: 'rows' })),
  // An announcement without an id is new, so sending it twice could create two; `notIdempotent` is
  // then true. With an id, a repeated PUT names the same announcement and the flag is false.
  saveAnnouncement: (announcement: MergedWithNewest<EditedAnnouncement>) =>
    put(path`/system/announcements`, announcement, {
      notIdempotent: !announcement.id,
      response: createdRecord<EditedAnnouncement>,
    }),
  systemAdmins: () =>
    get(path`/system/admins`, responseWith<{ administradores: SystemAdminEntry[] }>({ administradores: 'rows' })),
  setSystemAdmin: (username: string, activo: boolean) => put(path`/system/admins`, { username, activo }),
  accessRequests: () =>
    get(path`/system/access-requests`, responseWith<{ requests: AccessRequestEntry[] }>({ requests: 'rows' })),

  serviceEmail: () => get(path`/system/service-email`, responseWith<ServiceEmailSettings>({})),
  // `apiKey` is optional because the settings that are read carry only `hasKey`, so somebody who
  // edits another field has no key to send along.
  saveServiceEmail: (sender: MergedWithNewest<ServiceEmailSettings & { apiKey?: string }>) =>
    put(path`/system/service-email`, sender),
  testServiceEmail: () =>
    post(path`/system/service-email/test`, undefined, {
      response: responseWith<{ to: string; expectedFrom: string }>({ to: 'text', expectedFrom: 'text' }),
    }),
  serviceEmailGoogle: fetchSenderGoogleState,
  // Resolves with the authorization page to open, not with the new state, which comes from
  // `serviceEmailGoogle`.
  connectServiceEmailGoogle: (email: string) =>
    postReadOnly(path`/system/service-email/google/start`, { email }, anyRecord<AuthorizationPage>),
  disconnectServiceEmailGoogle: () =>
    del(path`/system/service-email/google`, undefined, {
      // A null or missing address counts as disconnected. `available` plays no part, because it
      // concerns the server's credentials and not the account.
      wasApplied: async () => !(await fetchSenderGoogleState()).email,
    }),
  inboxGoogle: () => get(path`/system/inbox-google`, responseWith<InboxGoogleState>({})),
  connectInboxGoogle: (email: string) =>
    postReadOnly(path`/system/inbox-google/start`, { email }, anyRecord<AuthorizationPage>),

  figmaApp: () => get(path`/system/figma-app`, responseWith<FigmaAppSettings>({})),
  // As with the email key, a read tells only whether a secret exists, so `clientSecret` may be
  // left out.
  saveFigmaApp: (app: MergedWithNewest<{ clientId: string; clientSecret?: string }>) =>
    put(path`/system/figma-app`, app),
}
