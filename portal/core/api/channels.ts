import { ask, del, get, patch, path, post, put } from './call.ts'
import type {
  ChannelForm,
  ChannelsOverview,
  WhatsappGroup,
  WhatsappLinkState,
  WhatsappOperatorState,
} from './channelRecords.ts'
import type { Id, PauseOrDelete } from './commonRecords.ts'

export type WhatsappLink = { telefono?: string; codigo?: string }
export type PersonalInbox = { habilitada: boolean; bandeja?: { email?: string; lista: boolean } | null }
type PersonalMail = { asunto: string; de: string; texto: string }
/** `siguiente` is the cursor of the next page; the last has none. */
export type PersonalMailPage = { correos: Array<{ id: string; asunto: string; de: string }>; siguiente?: string | null }

export const channelCalls = {
  channels: () => get<ChannelsOverview>(path`/channels`),
  saveChannel: (channel: ChannelForm) => post(path`/channels`, channel),
  updateChannel: (id: Id, change: PauseOrDelete) => patch(path`/channels/${id}`, change),
  testChannel: (id: Id) => post<{ ok: boolean; error?: string }>(path`/channels/${id}/test`),
  discordCommand: (id: Id) => post(path`/channels/${id}/comando-discord`),
  channelSecret: (id: Id) => get<{ secreto?: string }>(path`/channels/${id}/secreto`),

  whatsappMe: () => get<WhatsappLinkState>(path`/whatsapp/me`),
  whatsappOperator: () => get<WhatsappOperatorState>(path`/whatsapp/operator`),
  whatsappConnect: () => post(path`/whatsapp/connect`),
  whatsappDisconnect: () => post(path`/whatsapp/disconnect`),
  whatsappRevoke: () => del(path`/whatsapp/me`),
  /** Unconfirmed, the server only describes the link that waits. */
  /** The number is tied only when its owner sends the code. */
  whatsappLink: (token: string, confirmar: boolean) => ask<WhatsappLink>(path`/whatsapp/link`, { token, confirmar }),
  whatsappGroups: () => get<{ grupos: WhatsappGroup[] }>(path`/whatsapp/groups`),
  whatsappSaveGroups: (grupos: string[]) => put(path`/whatsapp/groups`, { grupos }),
  forgetGroupTrait: (grupo: string, id: Id) => del(path`/whatsapp/group-persona`, { grupo, id }),

  personalInbox: () => get<PersonalInbox>(path`/inbox/status`),
  /** A user has only one, which another call completes. */
  createPersonalInbox: () => post(path`/inbox/address`, {}, { keyed: true }),
  personalMail: (page?: Id) => get<PersonalMailPage>(page ? path`/inbox/messages?page=${page}` : path`/inbox/messages`),
  personalMailDetail: (id: Id) => ask<PersonalMail>(path`/inbox/message`, { id }),
  inboxHookSetup: (id: Id) => get<{ url: string; clave: string }>(path`/inbox/hooks/${id}`),
}
