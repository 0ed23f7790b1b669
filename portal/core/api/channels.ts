import { appliedIfChanged, appliedIfSaved, del, get, patch, path, post, postReadOnly, put } from './call.ts'
import type {
  Channel,
  ChannelForm,
  ChannelsOverview,
  ScheduledReport,
  WhatsappGroup,
  WhatsappLinkState,
  WhatsappOperatorState,
} from './channelRecords.ts'
import type { Id, PauseOrDelete } from './commonRecords.ts'
import type { MergedWithNewest } from './concurrentChanges.ts'
import { anyRecord, responseWith } from './responseChecks.ts'

export type WhatsappLink = { telefono?: string; codigo?: string }
export type PersonalInboxStatus = { habilitada: boolean; bandeja?: { email?: string; lista: boolean } | null }
type PersonalMail = { asunto: string; de: string; texto: string }
/** `siguiente` is the cursor of the next page. The last page has none. */
export type PersonalMailPage = { correos: Array<{ id: string; asunto: string; de: string }>; siguiente?: string | null }

const fetchWhatsappLinkState = () => get(path`/whatsapp/me`, responseWith<WhatsappLinkState>({}))
const fetchChannels = () =>
  get(path`/channels`, responseWith<ChannelsOverview>({ canales: 'rows', informes: 'rows', historial: 'rows' }))
const findChannel = async (id: Id) => (await fetchChannels()).canales.find((channel) => channel.id === id)
const findReport = async (id: Id) => (await fetchChannels()).informes.find((report) => report.id === id)

/**
 * Returns the delivery that was made after `before`. Throws if there is none yet, because the server may still be
 * sending.
 */
async function requireNewDelivery(before: Pick<Channel, 'ultimo'>, now?: Pick<Channel, 'ultimo'>) {
  if (!now?.ultimo || now.ultimo.fecha === before.ultimo?.fecha) throw new Error('Nothing new was sent')
  return now.ultimo
}

export const channelCalls = {
  channels: fetchChannels,
  /**
   * Channel names are unique. So after a lost response, a channel with this name shows that the server has saved it.
   */
  saveChannel: ({ ...channel }: MergedWithNewest<ChannelForm>) =>
    post(
      path`/channels`,
      channel,
      channel.id
        ? { idempotent: true }
        : appliedIfSaved<Channel>(
            { tipo: channel.tipo, nombre: channel.nombre },
            async () => (await fetchChannels()).canales,
          ),
    ),
  updateChannel: (id: Id, change: PauseOrDelete) =>
    patch(
      path`/channels/${id}`,
      change,
      appliedIfChanged(change, () => findChannel(id)),
    ),
  testChannel: (channel: Pick<Channel, 'id' | 'ultimo'>) =>
    post(path`/channels/${channel.id}/test`, undefined, {
      response: responseWith<{ ok: boolean; error?: string | null }>({}),
      wasApplied: async () => requireNewDelivery(channel, await findChannel(channel.id)),
    }),
  updateReport: (id: Id, change: PauseOrDelete) =>
    patch(
      path`/reports/${id}`,
      change,
      appliedIfChanged(change, () => findReport(id)),
    ),
  runReport: (report: Pick<ScheduledReport, 'id' | 'ultimo'>) =>
    post(path`/reports/${report.id}/run`, undefined, {
      wasApplied: async () => requireNewDelivery(report, await findReport(report.id)),
    }),
  discordCommand: (id: Id) => post(path`/channels/${id}/comando-discord`, undefined, { idempotent: true }),
  channelSecret: (id: Id) => get(path`/channels/${id}/secreto`, responseWith<{ secreto?: string }>({})),

  whatsappMe: fetchWhatsappLinkState,
  whatsappOperator: () => get(path`/whatsapp/operator`, anyRecord<WhatsappOperatorState>),
  whatsappConnect: () => post(path`/whatsapp/connect`, undefined, { idempotent: true }),
  whatsappDisconnect: () => post(path`/whatsapp/disconnect`, undefined, { idempotent: true }),
  whatsappRevoke: () =>
    del(path`/whatsapp/me`, undefined, { wasApplied: async () => !(await fetchWhatsappLinkState()).vinculado }),
  /**
   * Without `confirmar`, the server only describes the pending link. With `confirmar`, it returns a code, and links the
   * number when its owner sends that code.
   */
  whatsappLink: (token: string, confirmar: boolean) =>
    postReadOnly(path`/whatsapp/link`, { token, confirmar }, anyRecord<WhatsappLink>),
  whatsappGroups: () => get(path`/whatsapp/groups`, responseWith<{ grupos: WhatsappGroup[] }>({ grupos: 'rows' })),
  whatsappSaveGroups: (grupos: MergedWithNewest<string[]>) => put(path`/whatsapp/groups`, { grupos }),
  forgetGroupTrait: (grupo: string, id: Id) => del(path`/whatsapp/group-persona`, { grupo, id }),

  personalInbox: () => get(path`/inbox/status`, responseWith<PersonalInboxStatus>({})),
  /**
   * Creates the user's own mail address, or completes one that is not ready yet. Sending the request twice is safe,
   * because a user has only one inbox.
   */
  createPersonalInbox: () => post(path`/inbox/address`, {}, { idempotent: true }),
  personalMail: (page?: Id) =>
    get(
      page ? path`/inbox/messages?page=${page}` : path`/inbox/messages`,
      responseWith<PersonalMailPage>({ correos: 'rows' }),
    ),
  personalMailDetail: (id: Id) => postReadOnly(path`/inbox/message`, { id }, responseWith<PersonalMail>({})),
  inboxHookSetup: (id: Id) => get(path`/inbox/hooks/${id}`, responseWith<{ url: string; clave: string }>({})),
}
