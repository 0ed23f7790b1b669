/*
 * Shows one channel as a card with its last delivery, its chat setup and its buttons, or puts the
 * channel's editor in place of the card. Testing, pausing and deleting share one `useAction`, and
 * with it one busy flag and one error line. Each of them refreshes the channel data afterwards,
 * while `onFormToggle` keeps the parent informed about the form.
 */
import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { Channel, ChannelsOverview, LastDelivery } from '#core/api/channelRecords.ts'
import type { PauseOrDelete } from '#core/api/commonRecords.ts'
import { errorMessage, hasStatus } from '#core/api/errors.ts'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { EditIcon, PaperAirplaneIcon } from '#locale/brivokUiIcons.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { channelTexts } from '#locale/texts/channels.ts'
import { useTexts } from '#locale/translate.ts'
import { LastDeliveryResult } from '../parts/LastDeliveryResult.tsx'
import { PaneCard } from '../parts/PaneCard.tsx'
import { RowButton } from '../parts/RowButton.tsx'
import { ChannelChatSetup, WebhookSecretReveal } from './ChannelSetup.tsx'
import { describeEvents } from './channelDescriptions.ts'
import { getChannelKindInfo, translateChannelKind } from './channelKinds.ts'
import { ChannelEditor } from './editor/ChannelEditor.tsx'
import { PauseAndDeleteButtons } from './PauseAndDeleteButtons.tsx'

/**
 * The history and the counters come from the same overview as this card, so refreshing it updates
 * them too.
 */
const refresh = ['channels'] as const

/**
 * Sends a test message. `apiClient` throws if a response has an `error` field, even the empty one of a successful test.
 * So check the result in `catch`.
 */
async function sendTestMessage(channel: Channel): Promise<LastDelivery> {
  // Failures become a result here instead of an exception. A thrown `{ ok: true, error: null }`
  // with status 200 gives `ok: true`, whereas `{ ok: false, error: 'channel_not_found' }` or a
  // status of 500 gives `ok: false` with a message. The status is checked first, so the body is
  // read only for an error that has one.
  const outcome = await apiClient
    .testChannel(channel)
    .catch((error) => ({ ok: hasStatus(error, 200) && error.body.ok === true, error: errorMessage(error) }))
  return { ...outcome, fecha: Date.now() }
}

type Props = {
  channel: Channel
  /** Whether a colleague deleted the channel while its form was open. */
  deleted: boolean
  overview: ChannelsOverview
  /** Called when the channel's form opens or closes. */
  onFormToggle: (open: boolean) => void
}

export function ChannelRow({ channel, deleted, overview, onFormToggle }: Props) {
  const t = useTexts(channelTexts)
  const action = useAction()
  // Both 'shown' and 'edited' display the card. The difference is that 'edited' puts the focus on
  // the edit button when the form closes, while a card shown for the first time leaves the focus
  // alone.
  const [mode, setMode] = useState<'shown' | 'editing' | 'edited'>('shown')
  const [testResult, setTestResult] = useState<LastDelivery>()
  const { id, tipo, nombre, activo, chat } = channel
  // The parent must hear of every switch: it keeps a record deleted by a colleague only while it
  // knows that the form is open.
  function switchMode(next: 'editing' | 'edited') {
    setMode(next)
    onFormToggle(next === 'editing')
  }
  // Stays below the hooks, which React needs in the same order at each render.
  if (mode === 'editing') {
    const form = { kind: tipo, channel, deleted, overview }
    return <ChannelEditor {...form} onDone={() => switchMode('edited')} />
  }

  async function update(change: PauseOrDelete) {
    const dialog = { message: `${t('ch.delete_confirm')} ${nombre}?`, confirm: t('ch.delete'), danger: true }
    // Looks for the key and not its value, because pausing sends `activo: false`. A change without
    // the key is a deletion and asks first; if the user declines, nothing is sent.
    if ('activo' in change || (await confirmDialog(dialog)))
      await action.run(() => apiClient.updateChannel(id, change), { refresh })
  }

  const Icon = getChannelKindInfo(tipo).icon
  // A test sent from this card shows its result at once, ahead of the stored delivery. With
  // neither, the result line gets no text.
  const last = testResult ?? channel.ultimo
  return (
    <PaneCard
      mark={<Icon />}
      title={
        <span className="flex flex-wrap items-center gap-1.5">
          <span className="mr-0.5">{nombre}</span> <Pill>{translateChannelKind(tipo, t)}</Pill>
          {!activo && <Pill tone="warn">{t('ch.paused')}</Pill>}
          {chat && !chat.falta && <Pill tone="accent">{t('ch.chat_on')}</Pill>}
        </span>
      }
      description={describeEvents(channel, overview.eventos, t)}
      className={classNames('@container gap-3', !activo && 'bg-soft/60 text-muted')}
    >
      <LastDeliveryResult ok={last?.ok}>
        {last &&
          (last.ok ? `${t('ch.last_ok')} · ${formatDateTime(last.fecha)}` : `${t('ch.last_fail')} ${last.error ?? ''}`)}
      </LastDeliveryResult>
      <ChannelChatSetup channel={channel} />
      {tipo === 'webhook' && <WebhookSecretReveal id={id} />}
      <div className="mt-auto flex flex-wrap gap-1.5 pt-1 text-ink @max-[21rem]:*:first:w-full">
        <RowButton
          aria-disabled={action.busy}
          onClick={() => action.run(() => sendTestMessage(channel).then(setTestResult), { name: 'test', refresh })}
        >
          <PaperAirplaneIcon />
          {t(action.running === 'test' ? 'ch.sending' : 'ch.send_test')}
        </RowButton>
        <RowButton autoFocus={mode === 'edited'} onClick={() => switchMode('editing')}>
          <EditIcon />
          {t('ch.edit')}
        </RowButton>
        <PauseAndDeleteButtons active={activo} busy={action.busy} onChange={update} />
      </div>
      <ActionLine error={action.error} />
    </PaneCard>
  )
}
