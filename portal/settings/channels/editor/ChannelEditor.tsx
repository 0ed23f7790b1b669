/*
 * Edits one channel, or creates one, in a form whose inputs depend on the channel's kind. The
 * typed values live in the draft from `useDraft`, and the child components read from it and report
 * partial changes back. On submit the values are validated first, then turned into a request,
 * merged with what the server now stores, and sent. `onDone` follows only after a successful save
 * or through the cancel button.
 */
import { type FormEvent, useState } from 'react'
import { flushSync } from 'react-dom'
import { bringIntoView } from '#base/bringIntoView.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { Channel, ChannelKind, ChannelsOverview } from '#core/api/channelRecords.ts'
import { mergeWithNewest } from '#core/api/concurrentChanges.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { InfoCircleIcon, LockIcon, UserGroupIcon } from '#locale/brivokUiIcons.ts'
import { channelTexts } from '#locale/texts/channels.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { settingsTexts } from '#locale/texts/settings.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'
import { DeletedRecordNote, PaneNote } from '../../parts/PaneNote.tsx'
import { getReportNamesFor } from '../channelDescriptions.ts'
import { getChannelKindInfo, translateChannelKind } from '../channelKinds.ts'
import { ChannelEvents } from './ChannelEvents.tsx'
import { ChannelInputs, CollapsibleInputs } from './ChannelInputs.tsx'
import { ChannelPersons } from './ChannelPersons.tsx'
import {
  type InputName,
  toChannelDraft,
  toChannelRequest,
  type ValidationErrors,
  validateChannel,
} from './channelDraft.ts'
import { KIND_FIELDS } from './channelFields.ts'

/**
 * Use as a `ref`: scrolls to the heading, which names the channel. The browser may have scrolled the heading out of
 * view when it focused the first input.
 */
const scrollToHeading = (form: HTMLElement | null) => bringIntoView(form?.closest('section') ?? null)

/**
 * `overview` supplies the other channels for the check of the name, the server's event names, and
 * the reports that a rename would affect.
 */
type Props = {
  kind: ChannelKind
  /** The channel to edit. If it is missing or was `deleted`, saving creates a new channel. */
  channel?: Channel
  /**
   * The deleted record is still passed as `channel`, so the form keeps its values and title while
   * the save drops the id.
   */
  deleted?: boolean
  overview: ChannelsOverview
  onDone: () => void
}

export function ChannelEditor({ kind, channel, deleted, overview, onDone }: Props) {
  const t = useTexts(channelTexts, commonTexts, settingsTexts)
  const action = useAction()
  // The name tells drafts apart by kind and channel, for example `canal:whatsapp:7`. For a new
  // channel the part after the last colon is empty.
  const draft = useDraft(toChannelDraft(kind, channel), {
    name: `canal:${kind}:${channel?.id ?? ''}`,
    message: t('ch.leave'),
    busy: action.busy,
  })
  // `base` is the starting point that `write` compares `values` with to find out what this user
  // changed.
  const { base, values, change } = draft
  const [errors, setErrors] = useState<ValidationErrors>({})
  // This leaves the key in place with the value `undefined`. `save` can still count keys, because
  // it counts those of the fresh result of `validateChannel` and not those of this state.
  const clearError = (name: InputName) => setErrors((current) => ({ ...current, [name]: undefined }))

  // Reads the channel again at the time of saving and sends it through the same two conversions as
  // the form, so that all three sides of the merge have the same shape. The result is `undefined`
  // for a new channel and for one that is no longer in the list.
  async function fetchStoredRequest() {
    const stored = (await apiClient.channels()).canales.find(({ id }) => id === channel?.id)
    return stored && toChannelRequest(toChannelDraft(kind, stored))
  }
  async function write() {
    // Without an id the request creates a channel. Both requests below get the same id, so the id
    // itself does not count as a change.
    const id = deleted ? undefined : values.id
    // Merge the requests, not the form's texts. A request lists each recipient separately, so that two users can change
    // different recipients.
    await apiClient.saveChannel(
      await mergeWithNewest(toChannelRequest({ ...base, id }), toChannelRequest({ ...values, id }), fetchStoredRequest),
    )
  }

  async function save(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    // The submit button is only `aria-disabled`, so a click or the Enter key can still submit the
    // form during a save.
    if (action.busy) return
    const newErrors = validateChannel(values, overview.canales)
    // React would otherwise render the errors after this handler, and the search for
    // `[aria-invalid]` below would look at the old inputs.
    flushSync(() => {
      setErrors(newErrors)
      action.dismiss()
    })
    // Focuses the first invalid input in page order. This has to happen before any await, because
    // React clears `currentTarget` once the event has been handled.
    if (Object.keys(newErrors).length > 0)
      return event.currentTarget.querySelector<HTMLElement>('[aria-invalid]')?.focus()
    // After a failed save the form stays open with its values, and `ActionLine` shows the error.
    if (await action.run(write, { refresh: ['channels'] })) onDone()
  }

  const { icon: Icon, help } = getChannelKindInfo(kind)
  // A kind without an entry gets no inputs of its own, but its name and events can still be
  // edited.
  const { note, inputs = [], chat, shared, persons } = KIND_FIELDS[kind] ?? {}
  // A deleted channel is saved as a new one, so its stored secrets no longer count and
  // `ChannelInputs` requires them again.
  const inputProps = { draft, stored: deleted ? undefined : channel?.cargado, errors, clearError }
  // Reports refer to a channel by name. If "Ventas" is renamed, the hint lists the reports that
  // name "Ventas". It stays away if there are none, since the list is then an empty string.
  const reports = channel && values.nombre !== channel.nombre && getReportNamesFor(channel.nombre, overview.informes)

  return (
    <PaneCard
      mark={<Icon />}
      title={channel?.nombre ?? t('ch.new', { kind: translateChannelKind(kind, t) })}
      description={help && t(help)}
      className="col-span-full border-accent/40"
    >
      <form ref={scrollToHeading} onSubmit={save} autoComplete="off" className="@container flex flex-col gap-4">
        <Field
          label={t('ch.nombre')}
          required
          error={errors.nombre && t(errors.nombre)}
          hint={reports && t('ch.renamed', { reports })}
        >
          <TextInput
            autoFocus
            value={values.nombre}
            onChange={(nombre) => {
              change({ nombre })
              clearError('nombre')
            }}
          />
        </Field>
        {note && <PaneNote icon={InfoCircleIcon}>{t(note)}</PaneNote>}
        <ChannelInputs inputs={inputs} {...inputProps} />
        {chat && (
          <CollapsibleInputs title={t(chat.title)} hint={t(chat.hint)} open={kind !== 'slack' && Boolean(base.app_id)}>
            <ChannelInputs inputs={chat.inputs} {...inputProps} />
          </CollapsibleInputs>
        )}
        {shared && (
          <>
            <ChannelInputs inputs={shared} {...inputProps} />
            <PaneNote icon={UserGroupIcon} tone="warn">
              {t('ch.shared_note')}
            </PaneNote>
          </>
        )}
        <ChannelEvents draft={values} eventNames={overview.eventos} onChange={change} />
        {persons && (
          <ChannelPersons {...persons} persons={values.persons} onChange={(persons) => change({ persons })} />
        )}
        <PaneNote icon={LockIcon}>{t('ch.secrets_safe')}</PaneNote>
        {deleted && <DeletedRecordNote />}
        <ActionLine error={action.error} />
        <div className="flex gap-2">
          <Button type="submit" variant="dark" aria-disabled={action.busy}>
            {t(action.busy ? 'c.guardando' : 'ch.save')}
          </Button>
          <Button variant="ghost" aria-disabled={action.busy} onClick={() => draft.leave.ask(onDone)}>
            {t('ch.cancel')}
          </Button>
        </div>
      </form>
    </PaneCard>
  )
}
