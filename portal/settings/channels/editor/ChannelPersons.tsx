/*
 * Edits the list that links a person's id on the chat platform to a portal user. The rows live in
 * the parent's draft, and each edit sends back a whole new list. The users to choose from come
 * from the team query, but the rows stay editable while it loads or after it fails. Rows may be
 * incomplete here, since `toChannelRequest` leaves out those without an id or a user.
 */
import { useQuery } from '@tanstack/react-query'
import type { ChannelPerson } from '#core/api/channelRecords.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { LABEL_CLASS } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { PlusIcon, TrashIcon } from '#locale/brivokUiIcons.ts'
import { channelTexts } from '#locale/texts/channels.ts'
import { useTexts } from '#locale/translate.ts'
import { teamQuery } from '../../account/accountQueries.ts'
import { RowButton } from '../../parts/RowButton.tsx'
import { SMALL_STATE } from '../../parts/smallStates.tsx'
import type { KindFields } from './channelFields.ts'

/**
 * `hint` and `placeholder` come from the fields of the channel's kind, so this component needs no
 * knowledge of kinds.
 */
type Props = NonNullable<KindFields['persons']> & {
  persons: ChannelPerson[]
  /**
   * Must get a new array. A draft can start with the very array of the channel record, so changing
   * it in place would change that record too. `with`, `toSpliced` and the spread all copy.
   */
  onChange: (persons: ChannelPerson[]) => void
}

/**
 * Rows are keyed by position because the id is what the user types. With the id as key, each
 * keystroke would replace the input and lose the focus. Two rows may also hold the same id, or
 * both be empty.
 */
export function ChannelPersons({ hint, placeholder, persons, onChange }: Props) {
  const t = useTexts(channelTexts)
  const team = useQuery(teamQuery)
  // Disabled users cannot be newly chosen. The list is empty until the team has loaded, and in
  // both cases a row's present user is still shown through the extra option below.
  const users = team.data?.filter(({ disabled }) => !disabled) ?? []
  return (
    <fieldset className="flex min-w-0 flex-col gap-2">
      <legend className={LABEL_CLASS}>{t('ch.who')}</legend>
      <p className="text-caption text-muted">
        {t(hint)} {t('ch.who_end')}
      </p>
      {persons.map(({ id, usuario }, index) => (
        <div
          key={index}
          className="grid @lg:grid-cols-[1fr_1.4fr_auto] grid-cols-[1fr_auto] items-center gap-2 *:min-w-0"
        >
          <TextInput
            aria-label={t('ch.person_id', { n: index + 1 })}
            // Focus the input of a new row. Only a new row has neither an id nor a user.
            autoFocus={!id && !usuario}
            placeholder={placeholder}
            value={id}
            onChange={(typed) => onChange(persons.with(index, { id: typed, usuario }))}
            className="@max-lg:col-span-full"
          />
          <Select
            aria-label={t('ch.person_user', { n: index + 1 })}
            value={usuario}
            onChange={({ target }) => onChange(persons.with(index, { id, usuario: target.value }))}
          >
            <option value="">{t('ch.brivok_user')}</option>
            {/* Also offer the stored user if the list lacks that user. Otherwise no user would seem to be chosen. */}
            {usuario && !users.some(({ username }) => username === usuario) && (
              <option value={usuario}>{usuario}</option>
            )}
            {renderOptions(users.map(({ username, name }) => [username, name ? `${name} (${username})` : username]))}
          </Select>
          <IconButton
            label={t('ch.remove')}
            title={t('ch.remove')}
            onClick={() => onChange(persons.toSpliced(index, 1))}
          >
            <TrashIcon />
          </IconButton>
        </div>
      ))}
      {team.isError && <FailedState error={team.error} onRetry={team.refetch} className={SMALL_STATE} />}
      <RowButton onClick={() => onChange([...persons, { id: '', usuario: '' }])} className="self-start">
        <PlusIcon />
        {t('ch.add_person')}
      </RowButton>
    </fieldset>
  )
}
