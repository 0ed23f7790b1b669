// The inputs of the form for each kind of channel, from top to bottom.
import type { ChannelKind } from '#core/api/channelRecords.ts'
import type { ChannelTextKey } from '../channelKinds.ts'
import type { InputName } from './channelDraft.ts'

export type InputSpec = {
  name: InputName
  label: ChannelTextKey
  hint?: ChannelTextKey
  placeholder?: string
  /** Whether the input must be filled in. A secret may stay empty if the channel already exists. */
  required?: boolean
  numeric?: boolean
  /** How many of the row's four columns the input takes. By default, all of them. */
  span?: 1 | 2 | 3
}

export type KindFields = {
  note?: ChannelTextKey
  inputs: InputSpec[]
  /** A collapsible group of inputs for the chat. Its `hint` has one step per line. */
  chat?: { title: ChannelTextKey; hint: ChannelTextKey; inputs: InputSpec[] }
  /**
   * The input for a shared conversation, in which everyone can ask the assistant with the administrator's account.
   * Empty if `chat` already has this input, undefined if the platform has no shared conversations.
   */
  shared?: InputSpec[]
  persons?: { hint: ChannelTextKey; placeholder: string }
}

const CONVERSATION_INPUT: InputSpec[] = [{ name: 'canal', label: 'ch.shared', hint: 'ch.shared_hint' }]

export const KIND_FIELDS: Partial<Record<ChannelKind, KindFields>> = {
  slack: {
    inputs: [{ name: 'webhook', label: 'ch.slack_hook', hint: 'ch.slack_hook_hint' }],
    chat: {
      title: 'ch.slack_chat',
      hint: 'ch.slack_chat_hint',
      inputs: [
        { name: 'token', label: 'ch.bot_token' },
        { name: 'firma', label: 'ch.sign_secret' },
        { name: 'canal', label: 'ch.bot_channel', placeholder: 'C0123ABC' },
      ],
    },
    shared: [],
    persons: { hint: 'ch.who_slack', placeholder: 'U0123ABC' },
  },
  teams: {
    inputs: [{ name: 'webhook', label: 'ch.teams_hook', hint: 'ch.teams_hook_hint' }],
    chat: {
      title: 'ch.teams_chat',
      hint: 'ch.teams_chat_hint',
      inputs: [
        { name: 'app_id', label: 'ch.app_id', span: 2 },
        { name: 'tenant', label: 'ch.tenant', span: 2 },
        { name: 'bot_clave', label: 'ch.app_secret' },
      ],
    },
    shared: CONVERSATION_INPUT,
  },
  discord: {
    inputs: [{ name: 'webhook', label: 'ch.discord_hook', hint: 'ch.discord_hook_hint' }],
    chat: {
      title: 'ch.discord_chat',
      hint: 'ch.discord_chat_hint',
      inputs: [
        { name: 'app_id', label: 'ch.app_id_short', numeric: true, span: 2 },
        { name: 'public_key', label: 'ch.pubkey', span: 2 },
        { name: 'token', label: 'ch.cmd_token' },
      ],
    },
    shared: CONVERSATION_INPUT,
    persons: { hint: 'ch.who_discord', placeholder: 'U0123ABC' },
  },
  whatsapp: {
    note: 'ch.wa_hint',
    inputs: [
      { name: 'phone_id', label: 'ch.phone_id', required: true, numeric: true, span: 2 },
      { name: 'plantilla', label: 'ch.template', hint: 'ch.template_hint', placeholder: 'aviso_brivok', span: 2 },
      { name: 'token', label: 'ch.access_token', required: true },
      { name: 'app_secret', label: 'ch.wa_secret' },
      { name: 'para', label: 'ch.numbers', hint: 'ch.numbers_hint' },
    ],
    persons: { hint: 'ch.who_wa', placeholder: '+54 9 11 5555 0100' },
  },
  email: {
    inputs: [
      { name: 'host', label: 'ch.smtp', hint: 'ch.smtp_hint', required: true, span: 3 },
      { name: 'puerto', label: 'ch.port', numeric: true, span: 1 },
      { name: 'usuario', label: 'ch.user', span: 2 },
      { name: 'clave', label: 'ch.pass', span: 2 },
      { name: 'de', label: 'ch.sender', placeholder: 'Brivok <avisos@empresa.example>', required: true },
      { name: 'para', label: 'ch.to', hint: 'ch.to_hint', required: true },
    ],
  },
  webhook: { inputs: [{ name: 'url', label: 'ch.hook_url', hint: 'ch.hook_hint', required: true }] },
}
