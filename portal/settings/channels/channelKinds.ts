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

/** `endpoint` is what the platform calls the URL to which it sends chat messages. */
type KindInfo = { name: string; icon: Icon; help?: ChannelTextKey; endpoint?: string }

const CHANNEL_KINDS: Record<ChannelKind, KindInfo> = {
  whatsapp: { name: 'WhatsApp', icon: ChatBubbleOvalLeftIcon, help: 'ch.ayuda_wa', endpoint: 'Callback URL' },
  slack: { name: 'Slack', icon: HashtagIcon, help: 'ch.ayuda_slack' },
  teams: { name: 'Microsoft Teams', icon: UsersIcon, help: 'ch.ayuda_teams', endpoint: 'Messaging endpoint' },
  email: { name: 'Correo', icon: EnvelopeIcon, help: 'ch.ayuda_mail' },
  discord: { name: 'Discord', icon: ConnectionIcon, help: 'ch.ayuda_discord', endpoint: 'Interactions endpoint' },
  webhook: { name: 'Webhook', icon: LinkIcon, help: 'ch.ayuda_webhook' },
}

/** The kinds that can be added here. WhatsApp Business channels can only be edited. */
export const OFFERED_KINDS: ChannelKind[] = ['slack', 'teams', 'email', 'discord', 'webhook']
export const CHANNEL_EVENTS = ['cobros', 'caja', 'conexiones', 'documentos', 'resumen'] as const

/** Returns the name and icon of a kind. If the portal does not know the kind yet, the name is its id. */
export const getChannelKindInfo = (kind: ChannelKind): KindInfo => CHANNEL_KINDS[kind] ?? { name: kind, icon: LinkIcon }
export const translateChannelKind = (kind: ChannelKind, t: ChannelTranslator) =>
  kind === 'email' ? t('ch.correo') : getChannelKindInfo(kind).name
