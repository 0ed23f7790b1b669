import type { ChannelKind } from '#core/api/channelRecords.ts'
import {
  ChatBubbleOvalLeftIcon,
  ConnectionIcon,
  EnvelopeIcon,
  HashtagIcon,
  LinkIcon,
  UsersIcon,
} from '#locale/brivokUiIcons.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import type { channelTexts } from '#locale/texts/channels.ts'
import type { TextKey, Translator } from '#locale/translate.ts'

export type ChannelTextKey = TextKey<typeof channelTexts>
export type ChannelTranslator = Translator<typeof channelTexts>

/** `endpoint` is what the other platform calls the address of our chat. */
type Kind = { name: string; icon: Icon; help?: ChannelTextKey; endpoint?: string }

const CHANNEL_KINDS: Record<ChannelKind, Kind> = {
  whatsapp: { name: 'WhatsApp', icon: ChatBubbleOvalLeftIcon, help: 'ch.ayuda_wa', endpoint: 'Callback URL' },
  slack: { name: 'Slack', icon: HashtagIcon, help: 'ch.ayuda_slack' },
  teams: { name: 'Microsoft Teams', icon: UsersIcon, help: 'ch.ayuda_teams', endpoint: 'Messaging endpoint' },
  email: { name: 'Correo', icon: EnvelopeIcon, help: 'ch.ayuda_mail' },
  discord: { name: 'Discord', icon: ConnectionIcon, help: 'ch.ayuda_discord', endpoint: 'Interactions endpoint' },
  webhook: { name: 'Webhook', icon: LinkIcon, help: 'ch.ayuda_webhook' },
}

/** WhatsApp Business channels are listed and edited, but not made here. */
export const OFFERED_KINDS: ChannelKind[] = ['slack', 'teams', 'email', 'discord', 'webhook']
export const CHANNEL_EVENTS = ['cobros', 'caja', 'conexiones', 'documentos', 'resumen'] as const

/** A kind that is newer than the portal shows its own word. */
export const kindOf = (kind: ChannelKind): Kind => CHANNEL_KINDS[kind] ?? { name: kind, icon: LinkIcon }
export const kindName = (kind: ChannelKind, t: ChannelTranslator) =>
  kind === 'email' ? t('ch.correo') : kindOf(kind).name
