import { anyRecord, replyWith } from './answers.ts'
import { alters, ask, del, get, patch, path, post, put, sets } from './call.ts'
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
import type { Newest } from './newest.ts'

export type WhatsappLink = { telefono?: string; codigo?: string }
export type PersonalInbox = { habilitada: boolean; bandeja?: { email?: string; lista: boolean } | null }
type PersonalMail = { asunto: string; de: string; texto: string }
/** `siguiente` is the cursor of the next page; the last has none. */
export type PersonalMailPage = { correos: Array<{ id: string; asunto: string; de: string }>; siguiente?: string | null }

const whatsappMe = () => get(path`/whatsapp/me`, replyWith<WhatsappLinkState>({}))
const channels = () =>
  get(path`/channels`, replyWith<ChannelsOverview>({ canales: 'rows', informes: 'rows', historial: 'rows' }))
const findChannel = async (id: Id) => (await channels()).canales.find((one) => one.id === id)
const findReport = async (id: Id) => (await channels()).informes.find((one) => one.id === id)

/** What went out since, if it did. A server that is still sending answers "not yet", so this never says no. */
async function newDelivery(before: Pick<Channel, 'ultimo'>, now?: Pick<Channel, 'ultimo'>) {
  if (!now?.ultimo || now.ultimo.fecha === before.ultimo?.fecha) throw new Error('Nothing new was sent')
  return now.ultimo
}

export const channelCalls = {
  channels,
  /** No two have the same name. */
  saveChannel: ({ ...channel }: Newest<ChannelForm>) =>
    post(
      path`/channels`,
      channel,
      channel.id
        ? { keyed: true }
        : sets<Channel>({ tipo: channel.tipo, nombre: channel.nombre }, async () => (await channels()).canales),
    ),
  updateChannel: (id: Id, change: PauseOrDelete) =>
    patch(
      path`/channels/${id}`,
      change,
      alters(change, () => findChannel(id)),
    ),
  testChannel: (channel: Pick<Channel, 'id' | 'ultimo'>) =>
    post(path`/channels/${channel.id}/test`, undefined, {
      answer: replyWith<{ ok: boolean; error?: string | null }>({}),
      seen: async () => newDelivery(channel, await findChannel(channel.id)),
    }),
  updateReport: (id: Id, change: PauseOrDelete) =>
    patch(
      path`/reports/${id}`,
      change,
      alters(change, () => findReport(id)),
    ),
  runReport: (report: Pick<ScheduledReport, 'id' | 'ultimo'>) =>
    post(path`/reports/${report.id}/run`, undefined, {
      seen: async () => newDelivery(report, await findReport(report.id)),
    }),
  discordCommand: (id: Id) => post(path`/channels/${id}/comando-discord`, undefined, { keyed: true }),
  channelSecret: (id: Id) => get(path`/channels/${id}/secreto`, replyWith<{ secreto?: string }>({})),

  whatsappMe,
  whatsappOperator: () => get(path`/whatsapp/operator`, anyRecord<WhatsappOperatorState>),
  whatsappConnect: () => post(path`/whatsapp/connect`, undefined, { keyed: true }),
  whatsappDisconnect: () => post(path`/whatsapp/disconnect`, undefined, { keyed: true }),
  whatsappRevoke: () => del(path`/whatsapp/me`, undefined, { seen: async () => !(await whatsappMe()).vinculado }),
  /** Unconfirmed, the server only describes the link that waits. The number is tied only when its owner sends the code. */
  whatsappLink: (token: string, confirmar: boolean) =>
    ask(path`/whatsapp/link`, { token, confirmar }, anyRecord<WhatsappLink>),
  whatsappGroups: () => get(path`/whatsapp/groups`, replyWith<{ grupos: WhatsappGroup[] }>({ grupos: 'rows' })),
  whatsappSaveGroups: (grupos: Newest<string[]>) => put(path`/whatsapp/groups`, { grupos }),
  forgetGroupTrait: (grupo: string, id: Id) => del(path`/whatsapp/group-persona`, { grupo, id }),

  personalInbox: () => get(path`/inbox/status`, replyWith<PersonalInbox>({})),
  /** A user has only one, which another call completes. */
  createPersonalInbox: () => post(path`/inbox/address`, {}, { keyed: true }),
  personalMail: (page?: Id) =>
    get(
      page ? path`/inbox/messages?page=${page}` : path`/inbox/messages`,
      replyWith<PersonalMailPage>({ correos: 'rows' }),
    ),
  personalMailDetail: (id: Id) => ask(path`/inbox/message`, { id }, replyWith<PersonalMail>({})),
  inboxHookSetup: (id: Id) => get(path`/inbox/hooks/${id}`, replyWith<{ url: string; clave: string }>({})),
}
