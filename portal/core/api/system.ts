import { anyRecord, madeRecord, replyWith } from './answers.ts'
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

const userLimits = (org: Id) =>
  get(path`/system/organizations/${org}/limits`, replyWith<OrganizationLimits>({ users: 'rows' }))
const serviceEmailGoogle = () => get(path`/system/service-email/google`, replyWith<SenderGoogleState>({}))

/** For the global administrators of the service. */
export const systemCalls = {
  organizations: () =>
    get(path`/system/organizations`, replyWith<{ empresas: OrganizationEntry[] }>({ empresas: 'rows' })),
  userLimits,
  saveLimits: (org: Id, limit: { username: string; limit: number | null }) =>
    put(path`/system/organizations/${org}/limits`, limit),
  systemUpdateUser: (org: Id, username: string, change: { role: Role }) =>
    patch(
      path`/system/organizations/${org}/users/${username}`,
      change,
      sets<OrganizationUser>({ username, ...change }, async () => (await userLimits(org)).users),
    ),
  inferenceStats: (days: number) =>
    get(
      path`/system/inference?dias=${days}`,
      replyWith<InferenceStats>({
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
    get(path`/system/announcements`, replyWith<{ announcements: EditedAnnouncement[] }>({ announcements: 'rows' })),
  saveAnnouncement: (announcement: Newest<EditedAnnouncement>) =>
    put(path`/system/announcements`, announcement, { once: !announcement.id, answer: madeRecord<EditedAnnouncement> }),
  systemAdmins: () =>
    get(path`/system/admins`, replyWith<{ administradores: SystemAdminEntry[] }>({ administradores: 'rows' })),
  setSystemAdmin: (username: string, activo: boolean) => put(path`/system/admins`, { username, activo }),
  accessRequests: () =>
    get(path`/system/access-requests`, replyWith<{ requests: AccessRequestEntry[] }>({ requests: 'rows' })),

  serviceEmail: () => get(path`/system/service-email`, replyWith<ServiceEmailSettings>({})),
  saveServiceEmail: (sender: Newest<ServiceEmailSettings & { apiKey?: string }>) =>
    put(path`/system/service-email`, sender, { secret: true }),
  testServiceEmail: () =>
    post(path`/system/service-email/test`, undefined, {
      answer: replyWith<{ to: string; expectedFrom: string }>({ to: 'text', expectedFrom: 'text' }),
    }),
  serviceEmailGoogle,
  connectServiceEmailGoogle: (email: string) =>
    ask(path`/system/service-email/google/start`, { email }, anyRecord<AuthorizationPage>),
  disconnectServiceEmailGoogle: () =>
    del(path`/system/service-email/google`, undefined, { seen: async () => !(await serviceEmailGoogle()).email }),
  inboxGoogle: () => get(path`/system/inbox-google`, replyWith<InboxGoogleState>({})),
  connectInboxGoogle: (email: string) => ask(path`/system/inbox-google/start`, { email }, anyRecord<AuthorizationPage>),

  figmaApp: () => get(path`/system/figma-app`, replyWith<FigmaAppSettings>({})),
  saveFigmaApp: (app: Newest<{ clientId: string; clientSecret?: string }>) =>
    put(path`/system/figma-app`, app, { secret: true }),
}
