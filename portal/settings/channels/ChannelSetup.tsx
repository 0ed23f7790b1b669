// The values that an administrator copies from a saved channel into Slack, Discord or another service, such as a URL or
// a secret.
import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { Channel } from '#core/api/channelRecords.ts'
import type { Id } from '#core/api/commonRecords.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { channelTexts } from '#locale/texts/channels.ts'
import { useTexts } from '#locale/translate.ts'
import { CopyField } from '../parts/CopyField.tsx'
import { RowButton } from '../parts/RowButton.tsx'
import { getChannelKindInfo } from './channelKinds.ts'

/**
 * The copy field gets the same label for every value, so the legend is what tells a URL from a
 * token or a secret.
 */
function CopyableValue({ name, value }: { name: string; value: string }) {
  const t = useTexts(channelTexts)
  return (
    <fieldset className="min-w-0">
      <legend className="mb-1 text-caption text-muted">{name}</legend>
      <CopyField text={value} label={t('ch.copy')} shownMs={1600} />
    </fieldset>
  )
}

/**
 * Has an action of its own, so its progress, notice and error stay apart from those of the card's
 * other buttons.
 */
function DiscordCommandButton({ id }: { id: Id }) {
  const t = useTexts(channelTexts)
  const action = useAction()
  return (
    <div className="flex flex-wrap items-center gap-2">
      <RowButton
        aria-disabled={action.busy}
        onClick={() => action.run(() => apiClient.discordCommand(id), { notice: t('ch.ready') })}
      >
        {t('ch.register_cmd')}
      </RowButton>
      <ActionLine notice={action.notice} error={action.error} className="py-1" />
    </div>
  )
}

/**
 * Lists what the other service needs for the chat. While `chat.falta` has a text, the setup is
 * incomplete: a Discord channel then shows its URL and the warning, but not the button that
 * registers the command. `ChannelRow` uses the same condition for its chat label.
 */
export function ChannelChatSetup({ channel: { id, tipo, chat, config } }: { channel: Channel }) {
  const t = useTexts(channelTexts)
  if (!chat) return null
  return (
    <div className="flex flex-col gap-2 border-line border-t pt-3">
      <p className="wrap-anywhere font-semibold text-note">
        {t('ch.chat_with')} {chat.falta && <span className="font-medium text-warn">· {chat.falta}</span>}
      </p>
      <CopyableValue name={getChannelKindInfo(tipo).endpoint ?? 'Request URL'} value={chat.url} />
      {tipo === 'discord' && !chat.falta && <DiscordCommandButton id={id} />}
      {tipo === 'whatsapp' && config.verify_token && <CopyableValue name="Verify token" value={config.verify_token} />}
    </div>
  )
}

/**
 * Shows the webhook's secret on request. The secret is kept only in this component's state, so it is forgotten when the
 * row unmounts.
 */
export function WebhookSecretReveal({ id }: { id: Id }) {
  const t = useTexts(channelTexts)
  const action = useAction()
  const [secret, setSecret] = useState<string>()
  // Once loaded, the secret replaces the button for as long as this component is mounted. Opening
  // the channel's editor unmounts it, so the button is back when the form closes.
  if (secret) return <CopyableValue name={t('ch.hook_secret')} value={secret} />

  async function reveal() {
    const { secreto } = await apiClient.channelSecret(id)
    // An empty secret has to count as a failure. Storing it would leave the button on the screen
    // with no sign that anything had happened.
    if (!secreto) throw new Error(t('ch.no_secret'))
    setSecret(secreto)
  }

  return (
    <>
      <button
        type="button"
        aria-disabled={action.busy}
        onClick={() => action.run(reveal)}
        className="touch-target self-start text-left text-accent text-note hover:underline aria-disabled:opacity-50"
      >
        {t('ch.show_secret')}
      </button>
      <ActionLine error={action.error} />
    </>
  )
}
